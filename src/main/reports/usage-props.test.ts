import { expect, test } from 'vitest';
import { errorFields, eventToken } from './usage-props.ts';

test('events tell the code as a word and the first line of the message', () => {
  expect(errorFields(Object.assign(new Error("no room for '/home/ana/b.mp4'\nat once"), { code: 'E NO' }))).toEqual({
    errorCode: 'other',
    errorText: `no room for '${'*'.repeat(16)}`,
  });
  expect(errorFields(new Error())).toEqual({});
});

test.each([
  ['ENOENT: no such file', 'other'],
  ['FFmpeg-Error_2', 'ffmpeg-error_2'],
  ['a'.repeat(40), 'a'.repeat(40)],
  ['a'.repeat(41), 'other'],
])('events tell the word "%s" as %s', (word, token) => {
  expect(eventToken(word)).toBe(token);
});
