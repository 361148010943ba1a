import { expect, test } from 'vitest';
import { describeError } from './describe-error.ts';

const failure = (message: string, fields: object = {}) => Object.assign(new Error(message), fields);

test('a failure is told in one line, with its code and without the names of files', () => {
  const missing = failure("ENOENT: no such file, open 'My clip.mp4'", { code: 'ENOENT', path: 'My clip.mp4' });
  expect(describeError(missing)).toBe("Error: ENOENT: no such file, open '***********'");
  expect(describeError(failure('cut off', { code: 'ECONNRESET' }))).toBe('Error [ECONNRESET]: cut off');
  expect(describeError(new TypeError())).toBe('TypeError');
  expect(describeError(failure(`${'a'.repeat(2000)}${'b'.repeat(3000)}`))).toBe(
    `Error: ${'a'.repeat(200)} … ${'b'.repeat(800)}`,
  );
});

test('what caused it follows, however deep or circular', () => {
  const six = [1, 2, 3, 4, 5, 6].map((n) => new Error(`no ${n}`));
  expect(describeError(new AggregateError(six, 'all failed'))).toBe(
    'AggregateError: all failed (errors: Error: no 1; Error: no 2; Error: no 3; Error: no 4; Error: no 5; 1 more)',
  );
  const circle = new Error('circle', { cause: { at: '/home/ana/x.json' } });
  expect(describeError(circle)).toBe(`Error: circle (cause: {"at":"${'*'.repeat(18)})`);
  circle.cause = circle;
  expect(describeError(circle)).toBe('Error: circle (cause: …)');
});
