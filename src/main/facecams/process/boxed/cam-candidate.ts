import type { Cam } from '../../../../shared/project/facecam.ts';
import type { Box } from '../frames/frame.ts';

/** What may be a cam. Its details never leave the process. */
export interface CamCandidate {
  readonly box: Box;
  readonly kind: Cam['kind'];
  readonly score: number;
  readonly detail: {
    /** Mean strength of the sides, and the activity inside. */
    readonly sides?: number;
    readonly act?: number;
    /** The model's rating. */
    readonly ml?: number;
    /** The shape of the wall that the cam is a cell of, such as 4x3. */
    readonly grid?: string;
    /** Of a person who was cut out: the size of the face, and whether the box was grown around it. */
    readonly face_area?: number;
    readonly face_grown?: boolean;
  };
}

/** Best first; equal scores keep their order. */
export const byScore = (one: { readonly score: number }, other: { readonly score: number }) => other.score - one.score;
