import type { Rescorer } from '../boxed/rescorer.ts';
import type { FaceFinder } from '../faces/face-finder.ts';
import type { VideoTools } from '../window/video-tools.ts';

/** What every search needs; there from the first "init" on. */
export interface AnalysisContext extends VideoTools {
  readonly finder: FaceFinder;
  readonly rescorer: Rescorer;
}
