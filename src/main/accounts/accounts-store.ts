import { join } from 'node:path';
import { type AccountsDocument, checkAccounts, parseAccounts } from '../../shared/accounts/accounts-document.ts';
import { createDocument } from '../core/document.ts';
import { keepDamaged, readJsonFile, writeJsonFile } from '../core/json-file.ts';
import { pushEvent } from '../core/push-event.ts';
import { mergeAccounts } from './merge-accounts.ts';
import { type Profiles, ProfilesSchema, profileOf, withProfile } from './profiles.ts';

/** The time that one user's lists stand in the document. */
interface Tenure {
  /** null: nobody is signed in; undefined: nobody ever was, and the first who is takes the lists as they are. */
  readonly owner: string | null | undefined;
  /** The documents that the interface has been given, by number: what its edits started from. */
  readonly given: Map<number, AccountsDocument>;
}

/** An edit starts from the newest document or one shortly before; older ones are forgotten. */
const GIVEN_KEPT = 50;

let folder = '';
let tenure: Tenure = { owner: undefined, given: new Map() };
let profiles: Profiles = {};
let revision = 0;

const accountsFile = () => join(folder, 'accounts.json');
const profilesFile = () => join(folder, 'account-follows.json');

const accounts = createDocument(
  accountsFile,
  (raw) => ({ value: parseAccounts(raw), isWhole: isSound(raw) }),
  saveWithProfile,
);

export const accountsNow = accounts.now;

/** Called after every change, a change of owner included, and again when a change is taken back. */
export const addAccountsListener = accounts.onChange;

export async function loadAccounts(userData: string) {
  folder = userData;
  await accounts.load();
  const owner = await loadProfiles();
  tenure = { owner, given: new Map() };
  accounts.hold((read) => {
    if (owner === null) return withProfile(read);
    // The two files are written one after the other; where they differ, the one that names the owner is right.
    return owner !== undefined && Object.hasOwn(profiles, owner) ? withProfile(read, profiles[owner]) : read;
  });
}

function isSound(raw: unknown) {
  try {
    checkAccounts(raw);
    return true;
  } catch {
    return false;
  }
}

async function loadProfiles(): Promise<Tenure['owner']> {
  const raw = await readJsonFile(profilesFile());
  const { success, data } = ProfilesSchema.safeParse(raw);
  profiles = success ? data.profiles : {};
  if (success) return data.owner;
  if (raw !== undefined) await keepDamaged(profilesFile());
  // Before users had lists of their own, they were those of the account that this computer syncs with.
  const sync = await readJsonFile(join(folder, 'sync-state.json'));
  const synced = typeof sync === 'object' && sync && 'accountId' in sync ? sync.accountId : undefined;
  return typeof synced === 'string' ? synced : undefined;
}

/** The owner may change while the first file is written, and then the second gets the new one's lists. */
async function saveWithProfile() {
  await writeJsonFile(accountsFile(), accountsNow());
  const { owner } = tenure;
  if (owner === undefined) return;
  if (owner !== null) profiles = { ...profiles, [owner]: profileOf(accountsNow()) };
  await writeJsonFile(profilesFile(), { version: 1, owner, profiles });
}

/** Makes this the document. The interface is not told: whoever changes something that it shows, calls `showAccounts`. */
export async function commitAccounts(value: unknown): Promise<AccountsDocument> {
  const { revision: _, ...checked } = checkAccounts(value);
  return accounts.change(() => checked);
}

/** Puts the lists of the user who signs in, or nobody's, in the place of the last user's. Never fails. */
export async function switchAccountsOwner(user: string | null) {
  const { owner } = tenure;
  if (owner === undefined ? user === null : owner !== null && owner === user) return;
  if (owner) profiles = { ...profiles, [owner]: profileOf(accountsNow()) };
  const next = user !== null && Object.hasOwn(profiles, user) ? profiles[user] : undefined;
  tenure = { owner: user, given: new Map() };
  // The first user's lists stay, but are saved as that user's.
  const saved = accounts.keep((last) => (owner === undefined ? { ...last } : withProfile(last, next)));
  showAccounts();
  await saved;
}

/** The document for the interface, numbered so that an edit of it can be told from what others change meanwhile. */
export function giveAccounts(): AccountsDocument {
  revision += 1;
  tenure.given.set(revision, accountsNow());
  const [oldest = 0] = tenure.given.keys();
  if (tenure.given.size > GIVEN_KEPT) tenure.given.delete(oldest);
  return { ...accountsNow(), revision };
}

export const showAccounts = () => pushEvent('accountsChanged', giveAccounts());

/** Takes an edited copy back. */
export async function takeAccounts(value: unknown): Promise<AccountsDocument> {
  const { revision: number = 0, ...edited } = checkAccounts(value);
  const { given } = tenure;
  const base = given.get(number);
  if (!base) throw new Error('these accounts were read too long ago, or for another user');
  // Until it gets the answer, the interface goes on from this copy under the same number.
  given.set(number, edited);
  try {
    await commitAccounts(mergeAccounts(base, edited, accountsNow()));
  } catch (error) {
    given.set(number, base);
    throw error;
  }
  return giveAccounts();
}
