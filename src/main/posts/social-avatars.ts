import { createHash } from 'node:crypto';
import { rm, stat, writeFile } from 'node:fs/promises';
import { join } from 'node:path';
import { normalizeHandle } from '../../shared/accounts/handle.ts';
import type { SocialPlatform } from '../../shared/accounts/social-platforms.ts';
import { bodyUpTo } from '../core/body-up-to.ts';
import { avatarsFolder } from '../core/media-folders.ts';
import { devSetting } from '../dev-settings.ts';
import { ensureFolder } from '../tools/own-temp.ts';
import { PICTURE_ENDINGS } from '../tools/picture-marks.ts';
import { PROFILE_SITES, profilePictureUrl } from './profile-pages.ts';

const DAY = 24 * 3_600_000;
const PICTURE_FRESH_MS = 7 * DAY;
/** How long an account that showed no picture is left alone. */
const NONE_FRESH_MS = DAY;
const PICTURE_MAX_BYTES = 2_000_000;
const PAGE_MAX_BYTES = 10_000_000;
const ANSWER_MS = 10_000;

const running = new Map<string, Promise<string | null>>();

/** The address of an account's profile picture, as its public page shows it. */
export async function socialAvatar(platform: SocialPlatform, typed: string): Promise<string | null> {
  const handle = normalizeHandle(typed);
  if (!/^[^\s@/?#]{1,100}$/.test(handle) || devSetting('STROVIA_SOCIAL_AVATARS') === 'off') return null;
  const account = `${platform}/${handle.toLowerCase()}`;
  const lookup = running.get(account) ?? lookUp(platform, handle, account).finally(() => running.delete(account));
  running.set(account, lookup);
  return lookup;
}

async function lookUp(platform: SocialPlatform, handle: string, account: string): Promise<string | null> {
  const name = createHash('sha1').update(account).digest('hex');
  const kept = await keptPicture(name);
  if (kept && Date.now() - kept.changedAt < PICTURE_FRESH_MS) return kept.address;
  const none = `${name}.none`;
  if (!kept && Date.now() - (await changedAt(none)) < NONE_FRESH_MS) return null;
  try {
    const address = await findPicture(platform, handle);
    const picture = address && (await fetchPicture(platform, address));
    if (address && !picture) return null;
    await ensureFolder(avatarsFolder);
    for (const ending of ['none', ...Object.values(PICTURE_ENDINGS)]) {
      await rm(join(avatarsFolder, `${name}.${ending}`), { force: true });
    }
    const file = picture ? `${name}.${picture.ending}` : none;
    await writeFile(join(avatarsFolder, file), picture ? picture.bytes : '');
    return (await keptPicture(name))?.address ?? null;
  } catch (error) {
    console.warn("[avatars] couldn't read", account, error);
    return kept?.address ?? null;
  }
}

async function keptPicture(name: string) {
  for (const ending of Object.values(PICTURE_ENDINGS)) {
    const file = `${name}.${ending}`;
    const time = await changedAt(file);
    // The time makes a new picture another address, so that the page shows it at once.
    if (time > 0) return { changedAt: time, address: `strovia-media://avatar/${file}?v=${Math.floor(time)}` };
  }
  return null;
}

/** 0 for a file that isn't there. */
const changedAt = (file: string) =>
  stat(join(avatarsFolder, file)).then(
    ({ mtimeMs }) => mtimeMs,
    () => 0,
  );

/** Fails when the site refuses to answer, which says nothing about the account. */
async function findPicture(platform: SocialPlatform, handle: string): Promise<string | null> {
  const answer = await ask(platform, PROFILE_SITES[platform].page(encodeURIComponent(handle)));
  if (answer.status === 404) return null;
  const page = answer.ok && (await bodyUpTo(PAGE_MAX_BYTES, answer));
  if (!page) throw new Error(`The page answered ${answer.status}`);
  return profilePictureUrl(platform, page.toString());
}

async function fetchPicture(platform: SocialPlatform, address: string) {
  const answer = await ask(platform, address);
  const type = answer.headers.get('content-type')?.split(';')[0]?.trim().toLowerCase() ?? '';
  const ending = new Map(Object.entries(PICTURE_ENDINGS)).get(type);
  if (!answer.ok || !ending) return null;
  const bytes = await bodyUpTo(PICTURE_MAX_BYTES, answer);
  return bytes?.length ? { bytes, ending } : null;
}

const ask = (platform: SocialPlatform, address: string) =>
  fetch(address, {
    headers: { 'User-Agent': PROFILE_SITES[platform].userAgent, 'Accept-Language': 'en' },
    signal: AbortSignal.timeout(ANSWER_MS),
  });
