const PRIME_BITS = 61n;
const PRIME = (1n << PRIME_BITS) - 1n;

/** A hash that equal numbers share, whatever their type once was: their value modulo a large prime. */
function floatHash(value: number): bigint {
  if (!Number.isFinite(value)) return 0n;
  const size = Math.abs(value);
  let hash = Number.isInteger(size) && size < 2 ** 53 ? BigInt(size) % PRIME : fractionHash(size);
  if (value < 0) hash = -hash;
  return hash === -1n ? -2n : hash;
}

const turned = (hash: bigint, by: bigint) => ((hash << by) & PRIME) | (hash >> (PRIME_BITS - by));

function fractionHash(size: number): bigint {
  let exponent = Math.floor(Math.log2(size)) + 1;
  let rest = size / 2 ** exponent;
  // The logarithm may be off by one close to a power of two.
  for (; rest >= 1; exponent++) rest /= 2;
  for (; rest < 0.5; exponent--) rest *= 2;
  let hash = 0n;
  while (rest !== 0) {
    rest *= 2 ** 28;
    exponent -= 28;
    const whole = Math.floor(rest);
    rest -= whole;
    hash = turned(hash, 28n) + BigInt(whole);
    if (hash >= PRIME) hash -= PRIME;
  }
  return turned(hash, BigInt(exponent >= 0 ? exponent % 61 : 60 - ((-1 - exponent) % 61)));
}

interface Slot {
  readonly value: number;
  readonly hash: bigint;
}

/**
 * The distinct values in the order of a hash table's slots. Ties between the phases of a grid are settled by this
 * order, which follows from the values alone.
 */
export function hashSetOrder(values: Iterable<number>): number[] {
  let slots = new Array<Slot | undefined>(8).fill(undefined);
  let used = 0;
  for (const value of values) {
    if (!insert(slots, { value, hash: floatHash(value) })) continue;
    used++;
    if (used * 5 < (slots.length - 1) * 3) continue;
    const wanted = used > 50_000 ? used * 2 : used * 4;
    let size = 8;
    while (size <= wanted) size *= 2;
    const grown = new Array<Slot | undefined>(size).fill(undefined);
    for (const slot of slots) if (slot) insert(grown, slot);
    slots = grown;
  }
  return slots.flatMap((slot) => (slot ? [slot.value] : []));
}

const NEIGHBOURS = 9;

/** Answers whether the value is new. */
function insert(slots: (Slot | undefined)[], entry: Slot): boolean {
  const mask = BigInt(slots.length - 1);
  let perturb = BigInt.asUintN(64, entry.hash);
  let place = perturb & mask;
  for (;;) {
    const first = Number(place);
    const last = first + NEIGHBOURS < slots.length ? first + NEIGHBOURS : first;
    for (let at = first; at <= last; at++) {
      const slot = slots[at];
      if (slot?.value === entry.value) return false;
      if (slot) continue;
      slots[at] = entry;
      return true;
    }
    perturb >>= 5n;
    place = (5n * place + 1n + perturb) & mask;
  }
}
