import { expect, test } from 'vitest';
import type { ToolName, ToolsStatus } from '../../shared/system/tools-status.ts';
import { translator } from '../../shared/words/translator.ts';
import { toolsWait } from './tools-wait.ts';

const download = (changes: object = {}): ToolsStatus => ({
  state: 'downloading',
  done: 999,
  total: 1000,
  waiting: false,
  missing: ['yt-dlp'],
  ...changes,
});

test.each<[string, ToolsStatus | null, ToolName[] | undefined, string | null]>([
  ['nothing is known', null, undefined, null],
  ['all are there', { state: 'ready' }, undefined, null],
  ['the needed one is there', download(), ['ffmpeg'], null],
  ['none is needed', download(), [], null],
  ['any may be needed', download(), undefined, 'Downloading tools 99%'],
  ['more came than was told', download({ done: 1001 }), ['yt-dlp'], 'Downloading tools 100%'],
  ['the size is not known', download({ total: 0 }), ['yt-dlp'], 'Downloading tools 0%'],
  ['there is no connection', download({ waiting: true }), ['yt-dlp'], 'Waiting for a connection'],
  ['it failed for no known reason', download({ problem: 'unknown' }), ['yt-dlp'], "Couldn't download Strovia's tools"],
  [
    'the disk is full',
    download({ problem: 'disk-full' }),
    ['yt-dlp'],
    "Couldn't download Strovia's tools. There isn't enough free space on this drive.",
  ],
])('when %s', (_, tools, needs, text) => {
  expect(toolsWait(translator('en'), tools, needs)).toBe(text);
});
