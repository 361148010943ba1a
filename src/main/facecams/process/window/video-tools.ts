import type { OpenCv } from './opencv.ts';

/** What it takes to look at the pictures of a video. */
export interface VideoTools {
  readonly cv: OpenCv;
  /** The program. */
  readonly ffmpeg: string;
}
