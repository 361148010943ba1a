import { describe, expect, it } from 'vitest';
import { explainFailure, type FailureReason, failureReason } from './failure.ts';
import { translator } from './translator.ts';

const nested = (depth: number): object => (depth === 0 ? { code: 'ENOSPC' } : { cause: nested(depth - 1) });
const loop: { cause?: object } = {};
loop.cause = loop;

describe('failureReason', () => {
  const everywhere: [string, unknown, FailureReason][] = [
    ['a full disk, whatever the message says', { code: 'ENOSPC', message: 'timed out' }, 'disk-full'],
    ['a refused file', { code: 'EACCES', syscall: 'open' }, 'no-permission'],
    ['a tool that may not start', { code: 'EACCES', syscall: 'spawn /tools/ffmpeg' }, 'blocked'],
    ['a tool that is not there', { code: 'ENOENT', syscall: 'spawn /tools/ffmpeg' }, 'unknown'],
    ['a tool that nobody fetches', { name: 'ToolMissingError', isComing: false }, 'not-installed'],
    ['a tool that is still to come', Object.assign(new Error('x'), { name: 'ToolMissingError' }), 'tools'],
    ['a tool that the page hears is missing', new Error('/usr/bin/ffprobe is not installed'), 'not-installed'],
    [
      'an FFmpeg that lacks an encoder',
      "[vost#0:0 @ 0x1] Unknown encoder 'libx264'\nError opening output",
      'not-installed',
    ],
    ['one that it hears is to come', new Error('ffprobe is still being downloaded'), 'tools'],
    ['a time limit', new DOMException('given up', 'TimeoutError'), 'connection'],
    ['a failed request', new TypeError('fetch failed', { cause: { code: 'ECONNREFUSED' } }), 'connection'],
    ['a refused spawn in words', 'Error: spawn C:\\tools\\yt-dlp.exe EPERM', 'blocked'],
    ['words on two lines', 'spawn\nEPERM', 'unknown'],
    ['the page losing its network', 'net::ERR_CONNECTION_TIMED_OUT at page', 'connection'],
    ['a longer name that only begins alike', 'net::ERR_NETWORK_CHANGED_BY_X', 'unknown'],
    ['a tool that lost its network', 'ERROR: [Errno 11001] getaddrinfo', 'connection'],
    ['a site that hangs up', 'ERROR: Remote end closed connection without response. Giving up', 'connection'],
    ['one that hangs up midway', 'Got error: Downloaded 50000 bytes, expected 100000 bytes', 'connection'],
    ['a text as the cause', new Error('broken', { cause: 'No space left on device' }), 'disk-full'],
    ['the fifth cause', nested(4), 'disk-full'],
    ['a deeper one', nested(5), 'unknown'],
    ['a loop of causes', loop, 'unknown'],
    ['fields of the wrong type', { code: 28, syscall: 4, message: {} }, 'unknown'],
    ['nothing', null, 'unknown'],
  ];
  it.each(everywhere)('classes %s', (_what, thrown, reason) => {
    expect(failureReason(thrown, false)).toBe(reason);
    expect(failureReason(thrown, true)).toBe(reason);
  });

  const byMac: [unknown, FailureReason, FailureReason][] = [
    [{ code: 'EPERM', syscall: 'open' }, 'not-allowed', 'no-permission'],
    [{ code: 'EPERM' }, 'not-allowed', 'no-permission'],
    [{ code: 'EPERM', syscall: 'kill' }, 'no-permission', 'no-permission'],
    ['ffmpeg: Operation not permitted', 'not-allowed', 'unknown'],
    ['tcp://1.2.3.4: Operation not permitted', 'unknown', 'unknown'],
  ];
  it.each(byMac)('classes %j as %s on macOS, as %s elsewhere', (thrown, onMac, elsewhere) => {
    expect([failureReason(thrown, true), failureReason(thrown, false)]).toEqual([onMac, elsewhere]);
  });
});

it('explains a failure after a full stop, and adds nothing to one it does not know', () => {
  const t = translator('en');
  const connection = "Couldn't connect. Check your internet connection and try again.";
  expect(explainFailure(t, "Couldn't open this clip", 'connection')).toBe(`Couldn't open this clip. ${connection}`);
  expect(explainFailure(t, 'Ready?', 'connection')).toBe(`Ready? ${connection}`);
  expect(explainFailure(t, "Couldn't open this clip", 'unknown')).toBe("Couldn't open this clip");
});
