import { expect, test } from 'vitest';
import { readAppControlState } from './app-control.ts';

test.each([
  ['0x0', 'off'],
  ['0x1', 'on'],
  ['0x2', 'evaluation'],
  ['0x7', null],
])('the registry value %s means %s', (value, state) => {
  const answer = `\r\nHKEY_LOCAL_MACHINE\\SYSTEM\\X\r\n    VERIFIEDANDREPUTABLEPOLICYSTATE    REG_DWORD    ${value}\r\n\r\n`;
  expect(readAppControlState(answer)).toBe(state);
});
