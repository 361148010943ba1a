import type { Rescorer } from '../boxed/rescorer.ts';
import type { FaceFinder } from '../faces/face-finder.ts';
import type { OpenCv } from '../window/opencv.ts';

/** What every search needs; there from the first "init" on. */
export interface AnalysisContext {
  readonly cv: OpenCv;
  readonly finder: FaceFinder;
  readonly rescorer: Rescorer;
  /** The program. */
  readonly ffmpeg: string;
}
