/*
 * Checks which typed values cleanUsername accepts, and in what form.
 */
import { expect, test } from 'vitest';
import { cleanUsername } from './username.ts';

// The padded "ana" is 65 characters long and fails the limit of 64, which is tested before
// trimming.
test.each([
  [' @Ana_Clips ', 'Ana_Clips'],
  ['ana', 'ana'],
  ['an', null],
  ['ana clips', null],
  ['añá', null],
  ['a'.repeat(24), 'a'.repeat(24)],
  ['a'.repeat(25), null],
  [`ana${' '.repeat(62)}`, null],
  ['ADMIN', null],
  ['administrators', 'administrators'],
  ['s_t_r_o_v_i_a_team', null],
  [42, null],
])('%j as a username is %j', (typed, username) => {
  expect(cleanUsername(typed)).toBe(username);
});
