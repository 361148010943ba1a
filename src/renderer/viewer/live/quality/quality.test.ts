/*
 * Pins down the arithmetic by which "Auto" picks a picture's height. The tests feed plain numbers
 * to the pure functions of three modules: heights and ceilings, the watch on dropped frames, and
 * the watch on stalls. Time is passed in as a number, so no clock or timer is faked. State goes in
 * and comes back as a value, and the tests thread it from call to call themselves.
 */
import { expect, test } from 'vitest';
import { ceilingWithoutCard, heightFor, lower, NO_CEILING, qualityUpTo, raise } from './heights.ts';
import { type Drops, NO_DROPS, watchDrops } from './watch-drops.ts';
import { calmed, NO_STALLS, stalled } from './watch-stalls.ts';

// The pairs sit on either side of the 0.9 allowance: 0.9 × 400 is 360, which 360 lines just cover,
// while 401 needs 360.9 and so goes to 480. For 4000 no height is enough and the tallest is taken.
test.each([
  [214, 360],
  [400, 360],
  [401, 480],
  [800, 720],
  [801, 1080],
  [4000, 2160],
])('a picture drawn %i pixels high asks for %i lines', (drawn, height) => expect(heightFor(drawn)).toBe(height));

test('a stream gives the tallest quality up to a height, or its lowest', () => {
  const qualities = ['1080p60', '720p60', '480p'];
  expect([1440, 1080, 800, 360].map((height) => qualityUpTo(qualities, height))).toEqual([
    '1080p60',
    '1080p60',
    '720p60',
    '480p',
  ]);
});

test('without a graphics card two pictures begin in 1080p, four in 720p, and the big one is cut last', () => {
  const all = (count: number) => ({ main: null, others: Array<number>(count).fill(1080) });
  // A 1080 picture at 60 frames costs about 124 million pixels a second. Two stay just under the
  // 250 million limit, so the ceiling is untouched; three pass it and go to 720, where four cost
  // about 221 million. Six would cost 332 million there and go on to 480.
  expect([1, 2, 3, 4, 6].map((count) => ceilingWithoutCard(all(count)).others)).toEqual([2160, 2160, 720, 720, 480]);
  expect(ceilingWithoutCard({ main: 1080, others: [720, 720, 720, 720, 720] })).toEqual({ main: 2160, others: 480 });
});

test('the ceiling goes down from what is drawn, and up again', () => {
  const focus = { main: 1080, others: [480, 360] };
  const down = [lower(NO_CEILING, focus)];
  // With the others already at the lowest height, the second step has to come from the big
  // picture: from the 1080 it is drawn at, not from the ceiling of 2160.
  down.push(lower(down[0] ?? NO_CEILING, focus));
  expect(down).toEqual([
    { main: 2160, others: 360 },
    { main: 720, others: 360 },
  ]);
  expect(raise(down[1] ?? NO_CEILING, focus)).toEqual({ main: 1080, others: 360 });
  expect(lower(NO_CEILING, { main: null, others: [720, 360] })).toEqual({ main: 480, others: 480 });
});

test('two bad checks cost a step, a calm minute gives one back, and a step given in vain doubles the wait', () => {
  let drops: Drops = NO_DROPS;
  let now = 0;
  const check = (share: number) => {
    const { drops: next, step } = watchDrops(drops, share, now);
    drops = next;
    // Checks are five seconds apart, so a minute of calm spans 13 of them, counting the one that
    // starts it, and a doubled wait spans 25.
    now += 5000;
    return step;
  };
  const checksUntilRaised = () => {
    let checks = 1;
    while (check(0) !== 1) checks++;
    return checks;
  };
  // The 0.05 lies between few and many: it asks for nothing but breaks the row, so two more bad
  // checks are needed for the step down.
  expect([0.2, 0.05, 0.2, 0.2].map(check)).toEqual([0, 0, 0, -1]);
  expect(checksUntilRaised()).toBe(13);
  expect([0.2, 0.2].map(check)).toEqual([0, -1]);
  expect(checksUntilRaised()).toBe(25);
});

test('two stalls within half a minute take a stream down, a calm minute brings it up', () => {
  const apart = stalled(stalled(NO_STALLS, 0), 31_000);
  expect(apart.down).toBe(0);
  const close = stalled(apart, 50_000);
  expect(close.down).toBe(1);
  // Calm is counted from the stall at 50 000: after 50 seconds the step stays, after exactly 60 it
  // is given back.
  expect([100_000, 110_000].map((now) => calmed(close, now).down)).toEqual([1, 0]);
});
