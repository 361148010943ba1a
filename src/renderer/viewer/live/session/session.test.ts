/*
 * Checks that whatever text the storage holds, `parseSession` answers with a complete session.
 */
import { expect, test } from 'vitest';
import { parseSession } from './session.ts';

const first = {
  version: 1,
  streamerIds: [],
  main: null,
  layout: 'grid',
  pair: 'side',
  fill: false,
  side: 0.24,
  rail: true,
};

// A wrong version throws away the whole record, a broken part only itself: "circle" becomes
// "grid", 7 is clamped to 0.5, and "g" is the seventh different id.
test.each([
  ['nothing', null, {}],
  ['no record', '{"version"', {}],
  ['a later version', '{"version":2,"layout":"rows"}', {}],
  ['a sound one', '{"version":1,"layout":"rows","fill":true}', { layout: 'rows', fill: true }],
  [
    'one with broken parts',
    '{"version":1,"streamerIds":["a","a","b","c","d","e","f","g"],"layout":"circle","side":7,"pair":"stacked"}',
    { streamerIds: ['a', 'b', 'c', 'd', 'e', 'f'], side: 0.5, pair: 'stacked' },
  ],
])('%s in the storage', (_, text, kept) => expect(parseSession(text)).toEqual({ ...first, ...kept }));
