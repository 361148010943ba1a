import { cutForName, FORBIDDEN_IN_NAMES, withoutDeviceName } from '../file-name.ts';
import { type AccountsDocument, DEFAULT_NAME_PATTERN } from './accounts-document.ts';
import { firstMember, groupName } from './groups.ts';
import { normalizeHandle } from './handle.ts';
import { withoutEmoji } from './without-emoji.ts';

/** The folder that a group's files go to, named after its first social account. */
export function groupOutputFolder(accounts: AccountsDocument, groupId: string, base: string): string {
  const first = firstMember(accounts, groupId);
  if (!first) return base;
  const name =
    normalizeHandle(first.handle)
      .replace(FORBIDDEN_IN_NAMES, '_')
      .replace(/[. ]+$/, '') || 'account';
  const separator = base.includes('\\') && !base.includes('/') ? '\\' : '/';
  return `${base.replace(/[/\\]+$/, '')}${separator}${withoutDeviceName(name)}`;
}

interface NameValues {
  readonly clip: string;
  readonly streamer: string;
  readonly group: string;
  readonly n: number;
}

/**
 * A file name out of a pattern such as "{streamer} - {clip} {n}"; braces around other words stay. A long title is cut
 * short, and not the number behind it.
 */
export function fillNamePattern(pattern: string, values: NameValues): string {
  const title = tidyName(values.clip);
  const fill = (clip: string) =>
    tidyName(
      pattern.replace(/\{(clip|streamer|group|n)\}/gi, (_, word: string) =>
        String({ ...values, clip }[word.toLowerCase() as keyof NameValues]),
      ),
    );
  return fill(cutForName(title, fill).trimEnd()) || title;
}

/** Values that turned out empty leave their separators behind; those go too. */
const tidyName = (name: string) =>
  withoutEmoji(name)
    .replace(/\s+/g, ' ')
    .replace(/^[\s\-_.,·|]+/, '')
    .replace(/[\s\-_,·|]+$/, '');

export function groupFileName(
  accounts: AccountsDocument,
  groupId: string,
  project: { readonly name: string; readonly streamerId: string | null },
): string {
  const group = accounts.groups.find(({ id }) => id === groupId);
  return fillNamePattern(group?.namePattern ?? DEFAULT_NAME_PATTERN, {
    clip: project.name,
    streamer: accounts.streamers.find(({ id }) => id === project.streamerId)?.name ?? '',
    group: groupName(accounts, groupId),
    n: (group?.fileNumber ?? 0) + 1,
  });
}

/** Counts a file for each of these groups that numbers its files. */
export function countRender(accounts: AccountsDocument, groupIds: readonly string[]): AccountsDocument {
  const groups = accounts.groups.map((group) =>
    groupIds.includes(group.id) && /\{n\}/i.test(group.namePattern)
      ? { ...group, fileNumber: group.fileNumber + 1 }
      : group,
  );
  return { ...accounts, groups };
}

/** Gives back what was counted for files that came to nothing, where no later file has the next number. */
export function uncountRender(
  accounts: AccountsDocument,
  before: AccountsDocument,
  counted: AccountsDocument,
): AccountsDocument {
  const numberIn = ({ groups }: AccountsDocument, id: string) => groups.find((group) => group.id === id)?.fileNumber;
  const groups = accounts.groups.map((group) =>
    group.fileNumber === numberIn(counted, group.id)
      ? { ...group, fileNumber: numberIn(before, group.id) ?? group.fileNumber }
      : group,
  );
  return { ...accounts, groups };
}
