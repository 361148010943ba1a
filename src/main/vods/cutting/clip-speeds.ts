import { z } from 'zod';
import { SITES, type Site } from '../../../shared/links/site-hosts.ts';
import { createDocument } from '../../core/document.ts';
import { inUserData } from '../../core/user-data.ts';

/** How many seconds a site lets one wait for each second of a clip. */
const SpeedsSchema = z.object({ version: z.literal(2), rates: z.partialRecord(z.enum(SITES), z.number().gt(0)) });

/** Kept aside is nothing: the next clips tell it again. */
const speeds = createDocument(
  () => inUserData('vod-clip-speeds.json'),
  (raw) => ({ value: SpeedsSchema.safeParse(raw).data ?? { version: 2 as const, rates: {} }, isWhole: true }),
);

/** How much the newest clip counts. */
const NEWEST = 0.3;

export async function learnClipSpeed(site: Site, waited: number, seconds: number) {
  await speeds.load();
  const rate = waited / seconds;
  await speeds.keep(({ version, rates }) => {
    const before = rates[site];
    const learned = before === undefined ? rate : (1 - NEWEST) * before + NEWEST * rate;
    return { version, rates: { ...rates, [site]: learned } };
  });
}

/** How many seconds a clip of that length usually takes; null when there was none yet. */
export async function usualClipSeconds(site: Site, seconds: number): Promise<number | null> {
  const rate = (await speeds.load()).rates[site];
  return rate === undefined ? null : Math.max(1, Math.round(rate * seconds));
}
