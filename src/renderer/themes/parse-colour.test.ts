/*
 * Runs the parser over the notations it takes, with their clamping and rounding, and over near
 * misses that must give undefined.
 */
import { expect, test } from 'vitest';
import { parseColour } from './parse-colour.ts';

// "255" is read as three hexadecimal digits, not as a channel, because the hexadecimal form is
// tried first.
test.each([
  ['#ABC', '#aabbcc'],
  ['abcd', '#aabbcc'],
  ['#AABBCCDD', '#aabbcc'],
  ['  #FFF; ', '#ffffff'],
  ['255', '#225555'],
  ['12, 34, 56', '#0c2238'],
  ['300 0 0', '#ff0000'],
  ['rgb(10%,20%,30%)', '#1a334d'],
  ['RGB(255 0 0 / 50%)', '#ff0000'],
  ['rgb(-5, 300, 127.5)', '#00ff80'],
  ['hsl(120, 100%, 50%)', '#00ff00'],
  ['hsl(0.5turn 100% 50%)', '#00ffff'],
  ['hsl(-120,100,50)', '#0000ff'],
])('%s is the colour %s', (text, colour) => {
  expect(parseColour(text)).toBe(colour);
});

test.each([
  '#12345',
  '1234567',
  'rgb (1,2,3)',
  'rgb(1,2)',
  'rgb(1e2,0,0)',
  'rgb(+5,0,0)',
  'hsl(100grad,50%,50%)',
  'red',
  '',
])('"%s" is no colour', (text) => {
  expect(parseColour(text)).toBeUndefined();
});
