/** A rectangle in screen points. */
export interface Bounds {
  readonly x: number;
  readonly y: number;
  readonly width: number;
  readonly height: number;
}

export interface Display {
  readonly bounds: Bounds;
  /** The display without panels and task bars. */
  readonly workArea: Bounds;
  readonly scale: number;
  readonly primary: boolean;
}
