import type { Aspect } from '../../../shared/project/settings.ts';
import { even } from '../../../shared/render/numbers.ts';
import { OUTPUT_SIZE } from '../../../shared/render/output.ts';

/** How far renders blur the picture that fills the frame, at an eighth of its size. */
const SIGMA = 12;

/** The same blur in thirtieths of the frame's width, which is one em inside the frame. */
export const fillBlurEm = (aspect: Aspect) => (30 * SIGMA) / even(OUTPUT_SIZE[aspect].width / 8);
