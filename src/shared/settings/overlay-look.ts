import { z } from 'zod';
import { isRecord, repairFields } from '../repair.ts';

/** The apps whose screen can be shown over a clip, in the order in which they are listed. */
export const OVERLAY_APPS = ['tiktok', 'shorts', 'reels'] as const;
export type OverlayApp = (typeof OVERLAY_APPS)[number];
export const PREVIEW_OVERLAYS = ['off', ...OVERLAY_APPS] as const;
export const OVERLAY_PHONES = ['iphone', 'android'] as const;
/** "bars" draws a light bar in place of each text. */
const OVERLAY_TEXTS = ['text', 'bars'] as const;

/** The parts of each app's screen, in the order of their switches, and whether they show at first. */
export const OVERLAY_PARTS = {
  tiktok: {
    top: true,
    avatar: true,
    ring: false,
    like: true,
    comment: true,
    save: true,
    share: true,
    disc: true,
    name: true,
    caption: true,
    sound: true,
    search: true,
    full: true,
    progress: true,
    shade: true,
    nav: true,
  },
  shorts: {
    top: true,
    like: true,
    comment: true,
    save: true,
    share: true,
    remix: true,
    sound: true,
    channel: true,
    subscribe: true,
    title: true,
    search: true,
    related: true,
    pill: true,
    progress: true,
    shade: true,
    nav: true,
  },
  reels: {
    top: true,
    like: true,
    comment: true,
    repost: true,
    share: true,
    save: true,
    more: true,
    art: true,
    avatar: true,
    ring: false,
    name: true,
    song: true,
    follow: true,
    caption: true,
    audio: false,
    progress: true,
    shade: true,
    nav: true,
  },
};

const flags = <Part extends string>(parts: Record<Part, boolean>) =>
  z.object(Object.fromEntries(Object.keys(parts).map((part) => [part, z.boolean()])) as Record<Part, z.ZodBoolean>);

const PartsSchema = z.object({
  tiktok: flags(OVERLAY_PARTS.tiktok),
  shorts: flags(OVERLAY_PARTS.shorts),
  reels: flags(OVERLAY_PARTS.reels),
});

/** How the imitated phone looks. */
export const OverlayLookSchema = z.object({
  phone: z.enum(OVERLAY_PHONES),
  text: z.enum(OVERLAY_TEXTS),
  parts: PartsSchema,
});
export type OverlayLook = z.infer<typeof OverlayLookSchema>;

export const DEFAULT_OVERLAY_LOOK: OverlayLook = { phone: 'iphone', text: 'text', parts: OVERLAY_PARTS };

export function repairOverlayLook(stored: unknown): OverlayLook {
  const given = isRecord(stored) && isRecord(stored.parts) ? stored.parts : {};
  const parts = {
    tiktok: repairFields(PartsSchema.shape.tiktok, given.tiktok, OVERLAY_PARTS.tiktok),
    shorts: repairFields(PartsSchema.shape.shorts, given.shorts, OVERLAY_PARTS.shorts),
    reels: repairFields(PartsSchema.shape.reels, given.reels, OVERLAY_PARTS.reels),
  };
  return { ...repairFields(OverlayLookSchema, stored, DEFAULT_OVERLAY_LOOK), parts };
}
