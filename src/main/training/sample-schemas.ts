import { z } from 'zod';
import { isPlatformPage } from '../../shared/links/platform-page.ts';
import { SITES } from '../../shared/links/site-hosts.ts';
import { CamSchema } from '../../shared/project/facecam.ts';
import { Seconds } from '../../shared/project/fields.ts';

const MAX_LABELS = 16_384;
const MAX_SAMPLE_SECONDS = 180;

const Word = z.string().min(1).max(40);

const SourceSchema = z
  .object({ platform: z.enum(SITES), url: z.string().max(500), at: Seconds })
  .refine(({ platform, url }) => isPlatformPage(platform, url), {
    message: "source.url must be a page on the platform's own site",
  });

const commonFields = { version: z.literal(1), installId: z.uuid(), appVersion: Word, source: SourceSchema };

const KnownCamsSchema = z.array(CamSchema.omit({ place: true }));

/** What goes with a frame: where the cams were found in it, and which of them the user settled on. */
export const FacecamSampleSchema = z.object({
  ...commonFields,
  kind: z.literal('facecam'),
  width: z.int().min(16).max(7680),
  height: z.int().min(16).max(4320),
  labels: z
    .object({ found: KnownCamsSchema, chosen: KnownCamsSchema, capturedAt: z.iso.datetime().exactOptional() })
    .refine((labels) => JSON.stringify(labels).length <= MAX_LABELS, { message: 'labels too large' }),
});

const TimedTextSchema = z.object({ text: z.string().max(500), start: Seconds, end: Seconds });

/** What goes with a sound: the words as they were heard, and as the user left them. */
export const CaptionSampleSchema = z.object({
  ...commonFields,
  duration: z.number().gt(0).max(MAX_SAMPLE_SECONDS),
  model: Word,
  heard: z.array(TimedTextSchema).max(4000),
  final: z.array(TimedTextSchema).max(2000),
});
