import { RENDER_NAME_MAX, type RenderName } from '../../../bridge/channels/render.ts';
import { type AccountsDocument, DEFAULT_NAME_PATTERN } from '../../../shared/accounts/accounts-document.ts';
import { fillNamePattern, groupFileName } from '../../../shared/accounts/group-files.ts';
import type { Project } from '../../../shared/project/document.ts';

/** The files of a render and their names; null stands for the default folder, which names its file after the clip. */
export function renderTargets(
  accounts: AccountsDocument,
  project: Pick<Project, 'name' | 'streamerId'>,
  groupIds: readonly (string | null)[],
): RenderName[] {
  const plain = { clip: project.name, streamer: '', group: '', n: 1 };
  return groupIds.map((groupId) => ({
    groupId,
    name: groupId === null ? fillNamePattern(DEFAULT_NAME_PATTERN, plain) : groupFileName(accounts, groupId, project),
  }));
}

/** What the user typed goes before what was planned, unless nothing is left of it. */
export const withTypedNames = (targets: readonly RenderName[], typed: ReadonlyMap<string | null, string>) =>
  targets.map(({ groupId, name }) => ({ groupId, name: typed.get(groupId)?.trim() || name }));

/** One name too long would cost all of them; the file's own name is cut much shorter anyway. */
export const cutNames = (targets: readonly RenderName[]) =>
  targets.map(({ groupId, name }) => ({ groupId, name: name.slice(0, RENDER_NAME_MAX) }));
