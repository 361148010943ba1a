import { DEFAULT_OVERLAY_DETAILS, type OverlayDetails } from '../../../shared/settings/overlay-details.ts';
import type { OVERLAY_PARTS, OverlayLook } from '../../../shared/settings/overlay-look.ts';

type Detail = keyof OverlayDetails;

/** What bars still take from the post that the user described. */
const BARS_KEEP = [
  'song',
  'related',
  'searchText',
  'verified',
  'hideLikes',
  'picture',
  'soundPicture',
] as const satisfies Detail[];

/** Bars have the widths of a made-up post, never those of the user's own words. */
export function shownDetails(details: OverlayDetails, { text }: OverlayLook): OverlayDetails {
  if (text === 'text') return details;
  const kept = Object.fromEntries(BARS_KEEP.map((detail) => [detail, details[detail]]));
  return { ...DEFAULT_OVERLAY_DETAILS, ...kept };
}

type Parts = { readonly [App in keyof typeof OVERLAY_PARTS]: readonly (keyof (typeof OVERLAY_PARTS)[App])[] };

/** What is never seen on a phone. */
const ABSENT: Readonly<Record<OverlayLook['phone'], { details: readonly Detail[]; parts: Parts }>> = {
  iphone: { details: [], parts: { tiktok: [], shorts: [], reels: ['art', 'audio'] } },
  android: { details: ['related', 'remixes'], parts: { tiktok: ['ring'], shorts: ['related'], reels: ['song'] } },
};

/** The settings that change nothing as the others stand. */
export function idleSettings({ phone, text }: OverlayLook, { song }: OverlayDetails) {
  const details = new Set(ABSENT[phone].details);
  if (text === 'bars') {
    const kept: readonly Detail[] = BARS_KEEP;
    for (const detail of Object.keys(DEFAULT_OVERLAY_DETAILS) as Detail[])
      if (!kept.includes(detail)) details.add(detail);
  }
  if (!song) for (const detail of ['artist', 'contains', 'soundPicture'] as const) details.add(detail);
  return { details: details as ReadonlySet<Detail>, parts: ABSENT[phone].parts };
}
