import { isRecord } from '../repair.ts';
import type { Project } from './document.ts';

/**
 * Clips and facecam blocks carry what they are like in other looks. On disk that is listed with each look, by their ids:
 * other releases read and write it so.
 */
export function storedProject(project: Project): object {
  const { versions } = project;
  const listed = (items: readonly Carrier[], key: string) =>
    items.flatMap(({ id, inLooks }) => (inLooks?.[key] ? [{ id, ...inLooks[key] }] : []));
  const looks = Object.entries(versions ?? {}).map(([key, version]) => [
    key,
    { ...version, facecams: listed(project.facecams, key), framing: listed(project.video, key) },
  ]);
  return {
    ...project,
    video: project.video.map(withoutLooks),
    facecams: project.facecams.map(withoutLooks),
    ...(versions && { versions: Object.fromEntries(looks) }),
  };
}

interface Carrier {
  readonly id: string;
  readonly inLooks?: Readonly<Record<string, object>>;
}

const withoutLooks = <Item extends Carrier>({ inLooks: _, ...item }: Item) => item;

/** The other way round: gives the items of a stored project what is listed of them. */
export function looksOntoItems(stored: unknown): unknown {
  if (!isRecord(stored) || !isRecord(stored.versions)) return stored;
  const versions = Object.entries(stored.versions);
  const carrying = (items: unknown, list: 'facecams' | 'framing'): unknown => {
    if (!Array.isArray(items)) return items;
    const looks = versions.map(([key, version]) => {
      const entries = isRecord(version) && Array.isArray(version[list]) ? version[list].filter(isRecord) : [];
      return [key, new Map(entries.map((look) => [look.id, look]))] as const;
    });
    return items.map((item) => {
      const own = looks.flatMap(([key, byId]) => (byId.has(item?.id) ? [[key, byId.get(item.id)]] : []));
      return own.length > 0 ? { ...item, inLooks: Object.fromEntries(own) } : item;
    });
  };
  return { ...stored, video: carrying(stored.video, 'framing'), facecams: carrying(stored.facecams, 'facecams') };
}
