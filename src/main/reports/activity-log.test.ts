import { expect, test } from 'vitest';
import { activityLog, keepWarnings } from './activity-log.ts';

test('the last hundred warnings and failures are kept, without the names of files', () => {
  const written: unknown[][] = [];
  const output = { warn: (...values: unknown[]) => written.push(values), error: () => {} };
  keepWarnings(output);
  for (let n = 0; n < 150; n++) output.warn('[queue]', n);
  expect(activityLog()).toHaveLength(100);
  expect(activityLog()[0]).toMatch(/^\d{4}-\d\d-\d\dT[\d:.]+Z warn: \[queue\] 50$/);

  const error = new Error("couldn't open /home/ana/b.mp4");
  const circle: { self?: unknown } = {};
  circle.self = circle;
  output.warn('[sync]', error, { error }, circle, undefined);
  const hidden = `Error: couldn't open ${'*'.repeat(15)}`;
  expect(activityLog().at(-1)?.slice(25)).toBe(
    `warn: [sync] ${hidden} {"error":"${hidden}"} [object Object] undefined`,
  );
  expect(written.at(-1)?.[1]).toBe(error);
});
