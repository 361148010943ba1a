import { z } from 'zod';
import { repairFields } from '../repair.ts';

const Count = z.int().min(0).max(1e13);
const Words = z.string().max(300);

/** The name of a kept overlay picture. */
export const PICTURE_FILE = /^[a-z0-9-]+\.(png|jpg|webp|gif)$/;
const Picture = z.string().regex(PICTURE_FILE).nullable();

/** The post that the phone overlay shows. */
export const OverlayDetailsSchema = z.object({
  name: z.string().max(200).nullable(),
  handle: z.string().max(200).nullable(),
  caption: z.string().max(5000).nullable(),
  likes: Count,
  comments: Count,
  shares: Count,
  saves: Count,
  reposts: Count,
  remixes: Count,
  /** Empty while the post uses its own sound. */
  song: Words,
  artist: Words,
  /** The title of the linked video. */
  related: Words,
  searchText: Words,
  verified: z.boolean(),
  hideLikes: z.boolean(),
  /** The sound line says that the post's sound contains the song. */
  contains: z.boolean(),
  picture: Picture,
  soundPicture: Picture,
});
export type OverlayDetails = z.infer<typeof OverlayDetailsSchema>;

export const DEFAULT_OVERLAY_DETAILS: OverlayDetails = {
  name: null,
  handle: null,
  caption: null,
  likes: 24600,
  comments: 312,
  shares: 1045,
  saves: 2210,
  reposts: 87,
  remixes: 0,
  song: '',
  artist: '',
  related: '',
  searchText: '',
  verified: false,
  hideLikes: false,
  contains: false,
  picture: null,
  soundPicture: null,
};

export const repairOverlayDetails = (stored: unknown): OverlayDetails =>
  repairFields(OverlayDetailsSchema, stored, DEFAULT_OVERLAY_DETAILS);
