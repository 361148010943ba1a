import { z } from 'zod';
import type { Project } from '../project/document.ts';
import { CamSchema, type FacecamBlock } from '../project/facecam.ts';
import { IdField, Seconds } from '../project/fields.ts';
import { clipEnd, sourceAt } from '../project/time.ts';
import { plainCam } from './blocks.ts';

const PlainCamSchema = CamSchema.omit({ place: true });

/** Of a wall of cams the first ones are enough to know it again. */
const CAMS_MAX = 12;
export const FOUND_MAX = 24;

/** The cams that the user keeps for a streamer, and moments of the file at which they show. */
export const RememberFacecamsSchema = z.object({
  streamerId: IdField,
  mediaPath: z.string().min(1),
  times: z.array(Seconds).max(10),
  cams: z.array(PlainCamSchema).min(1).max(CAMS_MAX),
  found: z.array(PlainCamSchema).max(FOUND_MAX).default([]),
});
export type RememberFacecams = z.infer<typeof RememberFacecamsSchema>;

/** What a block teaches about its streamer, when it stands over one of their videos. */
export function rememberFor(project: Project, block: FacecamBlock): RememberFacecams | undefined {
  const { streamerId } = project;
  const middle = block.start + block.duration / 2;
  const clip = project.video.find((clip) => clip.start <= middle && middle < clipEnd(clip));
  const media = project.media.find(({ id }) => id === clip?.mediaId);
  if (!streamerId || block.cams.length === 0 || !clip || media?.kind !== 'video') return undefined;
  const from = Math.max(block.start, clip.start);
  const to = Math.min(clipEnd(block), clipEnd(clip));
  const times = [0.25, 0.5, 0.75].map((share) => sourceAt(clip, from + (to - from) * share));
  const [cams, found] = [block.cams.slice(0, CAMS_MAX), block.found.slice(0, FOUND_MAX)];
  return { streamerId, mediaPath: media.path, times, cams: cams.map(plainCam), found: found.map(plainCam) };
}
