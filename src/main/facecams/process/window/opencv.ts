import { createRequire } from 'node:module';
import { FRAME_HEIGHT, FRAME_WIDTH } from '../frames/frame.ts';

/** What we use of the library; its own types leave some of that out. */
export interface OpenCv {
  readonly Mat: { new (): Mat; new (rows: number, columns: number, type: number): Mat; ones: MatMaker };
  readonly FaceDetectorYN: new (
    model: string,
    config: string,
    size: unknown,
    score: number,
    overlap: number,
    most: number,
    backend: number,
    target: number,
  ) => { detect(picture: Mat, faces: Mat): void; setInputSize(size: unknown): void; delete(): void };
  readonly Size: new (width: number, height: number) => unknown;
  readonly CV_8U: number;
  readonly CV_8UC3: number;
  readonly CV_32F: number;
  readonly CV_32S: number;
  readonly COLOR_RGB2GRAY: number;
  readonly COLOR_RGB2YCrCb: number;
  readonly COLOR_RGB2BGR: number;
  readonly CMP_GE: number;
  readonly MORPH_OPEN: number;
  readonly MORPH_CLOSE: number;
  cvtColor(from: Mat, to: Mat, code: number): void;
  Sobel(from: Mat, to: Mat, depth: number, dx: number, dy: number, aperture: number): void;
  magnitude(x: Mat, y: Mat, to: Mat): void;
  add(one: Mat, other: Mat, to: Mat, where?: Mat): void;
  subtract(one: Mat, other: Mat, to: Mat): void;
  multiply(one: Mat, other: Mat, to: Mat): void;
  absdiff(one: Mat, other: Mat, to: Mat): void;
  compare(one: Mat, other: Mat, to: Mat, how: number): void;
  morphologyEx(from: Mat, to: Mat, operation: number, kernel: Mat): void;
  connectedComponentsWithStats(
    from: Mat,
    labels: Mat,
    stats: Mat,
    centroids: Mat,
    connectivity: number,
    type: number,
  ): number;
  FS_createDataFile(folder: string, name: string, bytes: Uint8Array, read: boolean, write: boolean, own: boolean): void;
  FS_unlink(path: string): void;
}
type MatMaker = (rows: number, columns: number, type: number) => Mat;

export interface Mat {
  readonly rows: number;
  readonly data: Uint8Array;
  readonly data32F: Float32Array;
  readonly data32S: Int32Array;
  readonly data64F: Float64Array;
  convertTo(to: Mat, type: number): void;
  delete(): void;
}

let loaded: Promise<{ cv: OpenCv }> | undefined;

/**
 * In a record, because the library has a `then` of its own: waiting for the library itself never ends. It also takes
 * over uncaught errors, so that only the analysis process may load it.
 */
export function loadOpenCv(): Promise<{ cv: OpenCv }> {
  loaded ??= new Promise((resolve) => {
    // As an import, its ten megabytes would first be searched for names.
    const cv: OpenCv & { onRuntimeInitialized?: () => void } = createRequire(import.meta.url)('@techstark/opencv-js');
    if (cv.Mat) resolve({ cv });
    else cv.onRuntimeInitialized = () => resolve({ cv });
  });
  return loaded;
}

/** Gives the work matrices that are gone afterwards, also when it fails: the library never frees one by itself. */
export function withMats<Result>(cv: OpenCv, work: (mat: (...form: number[]) => Mat) => Result): Result {
  const mats: Mat[] = [];
  try {
    return work((...form) => {
      const mat = form.length === 3 ? new cv.Mat(form[0], form[1], form[2]) : new cv.Mat();
      mats.push(mat);
      return mat;
    });
  } finally {
    for (const mat of mats) mat.delete();
  }
}

/** Opens or closes a map of the frame with a rectangle of ones. */
export function morph(cv: OpenCv, map: Uint8Array, operation: 'open' | 'close', width: number, height: number) {
  return withMats(cv, (mat) => {
    const from = mat(FRAME_HEIGHT, FRAME_WIDTH, cv.CV_8U);
    from.data.set(map);
    const kernel = mat(height, width, cv.CV_8U);
    kernel.data.fill(1);
    const to = mat();
    cv.morphologyEx(from, to, operation === 'open' ? cv.MORPH_OPEN : cv.MORPH_CLOSE, kernel);
    return Uint8Array.from(to.data);
  });
}
