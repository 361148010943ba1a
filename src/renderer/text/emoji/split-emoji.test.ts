import { expect, test } from 'vitest';
import { splitEmoji } from './split-emoji.ts';

/** The words as they are, each emoji as the name of its picture. */
const runs = (text: string) =>
  splitEmoji(text).map((run) => (run.kind === 'text' ? run.text : [/([^/]+)\.svg$/.exec(run.picture)?.[1]]));

test.each<[text: string, runs: (string | string[])[]]>([
  ['no 1 #', ['no 1 #']],
  ['a ❤️ b', ['a ', ['2764'], ' b']],
  ['3️⃣#⃣', [['33-20e3'], ['23-20e3']]],
  ['👩🏽‍🚀🇹🇷', [['1f469-1f3fd-200d-1f680'], ['1f1f9-1f1f7']]],
  ['❤️‍🔥❤‍🔥', [['2764-fe0f-200d-1f525'], ['2764-fe0f-200d-1f525']]],
  ['👁️‍🗨️', [['1f441-200d-1f5e8']]],
  ['©®™♟ ©️♟️', ['©®™♟ ', ['a9'], ['265f']]],
  ['☎︎ ☎', ['☎︎ ', ['260e']]],
  // The set has no picture of the two together.
  ['👍‍🚀', [['1f44d'], '\u200D', ['1f680']]],
])('"%s" is drawn with pictures of its emoji', (text, expected) => {
  expect(runs(text)).toEqual(expected);
});
