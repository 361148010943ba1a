import { z } from 'zod';
import { repairFields } from '../repair.ts';

const Count = z.int().min(0).max(1e13);

/** The longest texts that are kept. What can be typed is shorter. */
export const KEPT_LENGTHS = {
  name: 200,
  handle: 200,
  caption: 5000,
  song: 300,
  artist: 300,
  related: 300,
  searchText: 300,
} as const;
const words = (detail: keyof typeof KEPT_LENGTHS) => z.string().max(KEPT_LENGTHS[detail]);

/** The name of a kept overlay picture. */
const PICTURE_FILE = /^[a-z0-9-]+\.(png|jpg|webp|gif)$/;
const Picture = z.string().regex(PICTURE_FILE).nullable();

/** The post that the phone overlay shows. */
export const OverlayDetailsSchema = z.object({
  name: words('name').nullable(),
  handle: words('handle').nullable(),
  caption: words('caption').nullable(),
  likes: Count,
  comments: Count,
  shares: Count,
  saves: Count,
  reposts: Count,
  remixes: Count,
  /** Empty while the post uses its own sound. */
  song: words('song'),
  artist: words('artist'),
  /** The title of the linked video. */
  related: words('related'),
  searchText: words('searchText'),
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
