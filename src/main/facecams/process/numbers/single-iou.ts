import { f32 } from './rounding.ts';

type Box = readonly [number, number, number, number];

/** A number, and whether it is held in single precision: that then holds for all that is made of it. */
interface Held {
  readonly value: number;
  readonly single: boolean;
}

const made = (one: Held, other: Held, make: (a: number, b: number) => number): Held =>
  one.single || other.single
    ? { value: f32(make(f32(one.value), f32(other.value))), single: true }
    : { value: make(one.value, other.value), single: false };

const minus = (one: Held, other: Held) => made(one, other, (a, b) => a - b);
const plus = (one: Held, other: Held) => made(one, other, (a, b) => a + b);
const times = (one: Held, other: Held) => made(one, other, (a, b) => a * b);

const isMore = (one: Held, other: Held) =>
  one.single || other.single ? f32(one.value) > f32(other.value) : one.value > other.value;
const larger = (one: Held, other: Held) => (isMore(other, one) ? other : one);
const smaller = (one: Held, other: Held) => (isMore(one, other) ? other : one);

/** The overlap of a face, whose numbers are 32-bit floats, with another face or with a cam's box. */
export function iouSingle(one: Box, oneIsSingle: boolean, other: Box, otherIsSingle: boolean): number {
  const held = (box: Box, single: boolean) => box.map((value) => ({ value: single ? f32(value) : value, single }));
  const a = held(one, oneIsSingle);
  const b = held(other, otherIsSingle);
  const [left, top, right, bottom] = [larger(a[0], b[0]), larger(a[1], b[1]), smaller(a[2], b[2]), smaller(a[3], b[3])];
  if (!isMore(right, left) || !isMore(bottom, top)) return 0;
  const shared = times(minus(right, left), minus(bottom, top));
  const area = (box: Held[]) => times(minus(box[2], box[0]), minus(box[3], box[1]));
  const union = minus(plus(area(a), area(b)), shared);
  return union.value > 0 ? made(shared, union, (x, y) => x / y).value : 0;
}
