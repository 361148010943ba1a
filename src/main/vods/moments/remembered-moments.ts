import { z } from 'zod';
import { type VodKey, VodKeySchema } from '../../../shared/links/vod-ids.ts';
import { fittingEntries, recordsIn, type Understood } from '../../../shared/repair.ts';
import { type RememberedMoment, RememberedMomentSchema } from '../../../shared/vods/remembered-moments.ts';
import { createDocument } from '../../core/document.ts';
import { inUserData } from '../../core/user-data.ts';
import type { Stretch } from '../cutting/stretch.ts';

/** The moments of the VODs that the user came to last, the newest first. */
interface MomentsDocument {
  readonly version: 1;
  readonly vods: readonly VodMoments[];
}

interface VodMoments {
  readonly key: VodKey;
  /** When they last changed, in epoch ms. */
  readonly at: number;
  readonly moments: readonly RememberedMoment[];
}

const MOST_VODS = 50;
/** Times are rounded on their way, in seconds. */
const ROUNDING = 0.001;

const StoredSchema = z.object({ key: VodKeySchema, at: z.number(), moments: z.array(z.unknown()) });

function understand(raw: unknown): Understood<MomentsDocument> {
  const stored = recordsIn(raw, 'vods', StoredSchema);
  const vods = stored.value.map((vod) => ({ ...vod, moments: fittingEntries(vod.moments, RememberedMomentSchema) }));
  const lostNone = vods.every(({ moments }, index) => moments.length === stored.value[index]?.moments.length);
  return { value: { version: 1, vods }, isWhole: stored.isWhole && lostNone };
}

const document = createDocument(() => inUserData('vod-moments.json'), understand);

export async function vodMomentsOf(key: VodKey): Promise<readonly RememberedMoment[]> {
  const { vods } = await document.load();
  return vods.find((vod) => vod.key === key)?.moments ?? [];
}

/** In place of what was remembered of the VOD. It stays in memory even when it can't be saved. */
export async function rememberVodMoments(key: VodKey, moments: readonly RememberedMoment[]): Promise<void> {
  await document.load();
  await document.keep(({ vods }) => {
    const others = vods.filter((vod) => vod.key !== key);
    const newest = moments.length > 0 ? [{ key, at: Date.now(), moments }] : [];
    return { version: 1, vods: [...newest, ...others].slice(0, MOST_VODS) };
  });
}

/**
 * Takes the mark of a stretch for saved, and answers its title. The page does so as well, but may be gone by the time its
 * clip is whole: the mark would be there for saving again.
 */
export async function rememberSaved(key: VodKey, { from, to }: Stretch, clipId: string): Promise<string> {
  await document.load();
  let title = '';
  await document.keep((known) => {
    const moments = known.vods.find((vod) => vod.key === key)?.moments ?? [];
    const mark = moments.find(
      ({ start, end, clipId }) => !clipId && Math.abs(start - from) < ROUNDING && Math.abs(end - to) < ROUNDING,
    );
    if (!mark) return known;
    title = mark.title;
    const saved = moments.map((moment) => (moment === mark ? { ...mark, title: '', clipId } : moment));
    return { ...known, vods: known.vods.map((vod) => (vod.key === key ? { ...vod, moments: saved } : vod)) };
  });
  return title;
}
