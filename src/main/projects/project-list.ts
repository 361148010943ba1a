import { readdir, readFile, rm, stat } from 'node:fs/promises';
import { z } from 'zod';
import { SafeIdSchema } from '../../shared/project/fields.ts';
import { isRecord, recordsIn, type Understood } from '../../shared/repair.ts';
import { createDocument } from '../core/document.ts';
import { thumbnailsFolder } from '../core/media-folders.ts';
import { removeOld } from '../core/temporary-files.ts';
import { inUserData } from '../core/user-data.ts';
import { ensureFolder } from '../tools/own-temp.ts';
import { projectFile } from './project-files.ts';

/** So long a removed clip can come back, and a project stays that nobody can open any more. */
export const KEPT_MS = 30 * 24 * 3_600_000;

const ListedProjectSchema = z.object({
  id: z.string(),
  /** By the clock of the disk; the rest is read again when it changes. */
  writtenAt: z.number(),
  /** Ids and paths of all files that it names. */
  files: z.array(z.string()),
  /** The first start that found no way to it; null while there is one. */
  lostAt: z.number().nullable(),
});
export type ListedProject = z.infer<typeof ListedProjectSchema>;

interface ProjectList {
  readonly version: 1;
  readonly projects: readonly ListedProject[];
}

/** What is known of each stored project, so that a start need not read hundreds of them to know what they name. */
const list = createDocument(
  () => inUserData('project-list.json'),
  (raw): Understood<ProjectList> => {
    const { value: projects, isWhole } = recordsIn(raw, 'projects', ListedProjectSchema);
    return { value: { version: 1, projects }, isWhole };
  },
);

/** All projects on disk; only those written since the last time are read. */
export async function listProjects(): Promise<readonly ListedProject[]> {
  const known = new Map((await list.load()).projects.map((project) => [project.id, project]));
  const names = await readdir(await ensureFolder(inUserData('projects')));
  const projects: ListedProject[] = [];
  for (const id of names.flatMap((name) => (name.endsWith('.json') ? name.slice(0, -'.json'.length) : []))) {
    const { mtimeMs: writtenAt } = await stat(projectFile(id));
    const before = known.get(id);
    const isKnown = before?.writtenAt === writtenAt;
    const files = isKnown ? before.files : filesNamedIn(await readFile(projectFile(id), 'utf8'));
    projects.push({ id, writtenAt, files, lostAt: before?.lostAt ?? null });
  }
  return projects;
}

const QUOTED = /"(?:[^"\\\p{Cc}]|\\(?:["\\/bfnrt]|u[\da-f]{4}))*"/giu;

/** Also in the looks that a clip keeps. Of a project that can't be read, any of its words may be a file. */
export function filesNamedIn(text: string): string[] {
  const files = new Set<string>();
  const look = (value: unknown) => {
    if (isRecord(value) && typeof value.path === 'string') {
      files.add(value.path);
      if (typeof value.id === 'string') files.add(value.id);
    }
    if (typeof value === 'object' && value !== null) Object.values(value).forEach(look);
  };
  try {
    look(JSON.parse(text));
  } catch {
    for (const [quoted] of text.matchAll(QUOTED)) files.add(JSON.parse(quoted));
  }
  return [...files];
}

/**
 * Deletes the projects that nobody could open for 30 days, and thumbnails that none of the others shows. Those that go with
 * their clips have had that time.
 */
export async function deleteLostProjects(
  projects: readonly ListedProject[],
  canBeOpened: (project: ListedProject) => boolean,
  goWithClips: readonly (string | null)[],
  now: number,
) {
  const followed = projects.map((project) => ({
    ...project,
    // Nothing was lost before it was last written, whatever the clock said at that start.
    lostAt: canBeOpened(project) ? null : Math.max(project.lostAt ?? now, project.writtenAt),
  }));
  const goes = ({ id, lostAt }: ListedProject) =>
    // What has another name than projects get, somebody else has put there.
    SafeIdSchema.safeParse(id).success && lostAt !== null && (now - lostAt >= KEPT_MS || goWithClips.includes(id));
  const kept = followed.filter((project) => !goes(project));
  await list.keep(() => ({ version: 1, projects: kept }));
  for (const { id } of followed.filter(goes)) await rm(projectFile(id)).catch(() => {});
  const shown = new Set(kept.flatMap(({ files }) => files));
  await removeOld(thumbnailsFolder, (name) => !shown.has(name.replace(/\.jpg$/, '')), KEPT_MS);
}
