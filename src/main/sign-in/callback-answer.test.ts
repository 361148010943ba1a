import { expect, test } from 'vitest';
import { readCallback } from './callback-answer.ts';

const TICKET = 'a'.repeat(43);

test.each([
  ['/callback?state=s&code=c', { kind: 'code', code: 'c' }],
  ['/callback?state=s&linked=1&code=c', { kind: 'linked' }],
  ['/callback?state=s&error=access_denied&code=c', { kind: 'error', code: 'access_denied' }],
  ['/callback?state=s&error=', { kind: 'error', code: 'no_code' }],
  [`/callback?state=s&error=x&owner=ana&move=${TICKET}`, { kind: 'error', code: 'x', owner: 'ana', move: TICKET }],
  ['/callback?state=s&error=x&owner=staff&move=only_login', { kind: 'error', code: 'x', move: 'only_login' }],
  [`/callback?state=s&error=x&owner=${'a'.repeat(25)}&move=${TICKET}a`, { kind: 'error', code: 'x' }],
  ['/callback?state=other&code=c', null],
  ['/callback?code=c', null],
  ['/favicon.ico?state=s&code=c', null],
  ['//[', null],
])('%s', (address, answer) => {
  expect(readCallback(address, 's')).toEqual(answer);
});
