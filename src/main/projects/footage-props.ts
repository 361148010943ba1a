import type { Media } from '../../shared/project/media.ts';

/** Where a project's first video comes from, for usage events. */
export function footageProps(media: readonly Media[]) {
  const source = media.find(({ kind }) => kind === 'video')?.source;
  if (!source) return { footage: 'file', site: null };
  return { footage: source.liveAt === undefined ? 'link' : 'live', site: source.platform };
}
