/** The upload arrow of the drop zone, in the vector player's format: 500 units square, 60 frames a second. */

type Point = readonly [number, number];
type Frames = readonly (readonly [frame: number, value: number | Point])[];

const fixed = (k: unknown) => ({ a: 0, k });
const still = {
  o: fixed(100),
  r: fixed(0),
  p: fixed([250, 250, 0]),
  a: fixed([250, 250, 0]),
  s: fixed([100, 100, 100]),
};

/** Eases out of each frame and into the next. */
const moving = (frames: Frames) => ({
  a: 1,
  k: frames.map(([t, value]) => ({
    t,
    s: typeof value === 'number' ? [value] : [...value, 0],
    i: { x: [0.3], y: [1] },
    o: { x: [0.4], y: [0] },
  })),
});

const line = (...points: Point[]) => ({
  ty: 'sh',
  ks: fixed({ i: points.map(() => [0, 0]), o: points.map(() => [0, 0]), v: points, c: false }),
});

const drawn = (name: string, lines: object[], length: number, motion: object = {}) => ({
  ty: 4,
  nm: name,
  cl: 'primary design',
  ind: 1,
  ip: 0,
  op: length,
  st: 0,
  sr: 1,
  bm: 0,
  ks: { ...still, ...motion },
  shapes: [
    {
      ty: 'gr',
      it: [
        ...lines,
        { ty: 'st', cl: 'primary', c: fixed([0.0706, 0.0745, 0.1922, 1]), o: fixed(100), w: fixed(34), lc: 2, lj: 2 },
        { ty: 'tr', p: fixed([0, 0]), a: fixed([0, 0]), s: fixed([100, 100]), r: fixed(0), o: fixed(100) },
      ],
    },
  ],
});

const TRAY = line([92, 318], [92, 398], [408, 398], [408, 318]);
const ARROW = [line([250, 318], [250, 96]), line([162, 184], [250, 96], [338, 184])];

const upwards = (...heights: [number, number][]) => ({
  p: moving(heights.map(([frame, height]) => [frame, [250, 250 - height]])),
});

const LENGTH = 70;
const SCENES = [
  {
    name: 'in-upload',
    motion: {
      ...upwards([0, -120], [40, 0]),
      o: moving([
        [0, 0],
        [24, 100],
      ]),
    },
  },
  { name: 'hover-upload-1', motion: upwards([0, 0], [12, -26], [28, 44], [44, -8], [58, 0]) },
  { name: 'hover-upload-2', motion: upwards([0, 0], [16, 30], [34, 0], [46, 14], [58, 0]) },
];

export const uploadFileIcon = {
  v: '5.12.1',
  fr: 60,
  ip: 0,
  op: 201,
  w: 500,
  h: 500,
  nm: 'upload',
  ddd: 0,
  assets: SCENES.map(({ name, motion }, i) => ({
    id: `comp_${i}`,
    nm: name,
    fr: 60,
    layers: [drawn('arrow', ARROW, LENGTH, motion), drawn('tray', [TRAY], LENGTH)],
  })),
  layers: [
    {
      ty: 3,
      nm: 'control',
      ind: 1,
      ip: 0,
      op: 211,
      st: 0,
      sr: 1,
      bm: 0,
      ks: { ...still, o: fixed(0) },
      ef: [{ ty: 5, nm: 'primary', ef: [{ ty: 2, nm: 'Color', v: fixed([0.0706, 0.0745, 0.1922, 1]) }] }],
    },
    ...SCENES.map(({ name }, i) => ({
      ty: 0,
      nm: name,
      refId: `comp_${i}`,
      ind: i + 2,
      ip: i * LENGTH,
      op: (i + 1) * LENGTH,
      st: i * LENGTH,
      sr: 1,
      bm: 0,
      w: 500,
      h: 500,
      ks: still,
    })),
  ],
  markers: SCENES.map(({ name }, i) => ({ tm: i * LENGTH, cm: i === 1 ? `default:${name}` : name, dr: 60 })),
  props: {},
};
