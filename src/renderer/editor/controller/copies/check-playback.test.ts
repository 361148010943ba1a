/*
 * Runs checkPlayback on a fake audio element with the length a browser guessed: 180.05 is off by
 * 0.05 s and passes, 264 by 84 s and loses its sound.
 */
import { expect, onTestFinished, test, vi } from 'vitest';
import { checkPlayback } from './check-playback.ts';

test.each([
  [180.05, true],
  [264, false],
])('a song of 180 s that the browser takes for one of %d s is played at its places: %s', async (duration, sound) => {
  const element = {
    duration,
    currentTime: 0,
    webkitAudioDecodedByteCount: 1,
    oncanplaythrough: () => {},
    // Fires at once, which works because checkPlayback sets its handlers before src.
    set src(_: string) {
      this.oncanplaythrough();
    },
    removeAttribute: () => {},
    load: () => {},
  };
  vi.stubGlobal('document', { createElement: () => element });
  vi.stubGlobal('HTMLVideoElement', class {});
  onTestFinished(() => void vi.unstubAllGlobals());
  expect(await checkPlayback('song', { kind: 'audio', path: 'song.mp3', duration: 180 })).toMatchObject({
    opened: true,
    sound,
  });
});
