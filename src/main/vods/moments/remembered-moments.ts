import { z } from 'zod';
import { type VodKey, VodKeySchema } from '../../../shared/links/vod-ids.ts';
import { fittingEntries, recordsIn, type Understood } from '../../../shared/repair.ts';
import { type RememberedMoment, RememberedMomentSchema } from '../../../shared/vods/remembered-moments.ts';
import { createDocument } from '../../core/document.ts';
import { inUserData } from '../../core/user-data.ts';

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
