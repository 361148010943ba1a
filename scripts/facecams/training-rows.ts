/** A box as the model sees it. */
export interface Row {
  readonly features: readonly number[];
  /** Its overlap with the cam. */
  readonly alike: number;
  /** The main rule accepts it. */
  readonly certain: boolean;
}

export interface WindowRows {
  readonly hasCam: boolean;
  readonly floats: boolean;
  readonly rows: readonly Row[];
}

/** From this overlap on a box is the cam; below the other one it is none. */
export const IS_CAM = 0.85;
export const IS_NONE = 0.7;
