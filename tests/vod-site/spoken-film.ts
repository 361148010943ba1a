/*
 * Makes a minute of synthetic speech over a test picture with ffmpeg, cut into HLS segments, and
 * hands back the folder that holds it. The folder lies in the system's temporary directory and is
 * reused once it is there. It is filled under a name of its own first and then renamed, so tests
 * that run at once can't meet a half-made one.
 */
import { mkdir, mkdtemp, rename, rm } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { fileExists } from '../../src/main/core/file-exists.ts';
import { ffmpeg } from '../made-media.ts';
import { MINUTE, SEGMENT_SECONDS, type VodFilm } from './vod-film.ts';

/** Where somebody shouts in each minute. */
export const SHOUT_AT = 40;
const LOUD = `between(t,${SHOUT_AT - 2},${SHOUT_AT + 2})`;

/**
 * Stands between single quotes in the flite filter, so an apostrophe in it would end the text
 * early.
 */
const TALK =
  'we are going to the next town now and then we will see what the people want there. I think the red door is open. ' +
  'look at the big house on the hill. there is a man with a black dog and he wants to sell us some bread and water. ';

/** A minute in which somebody talks on and on; `shouts`: and gets loud once. */
export async function sharedSpokenFilm({ shouts = true } = {}): Promise<VodFilm> {
  const folder = join(tmpdir(), `spoken-film${shouts ? '' : '-quiet'}`);
  if (!(await fileExists(folder))) {
    const own = await mkdtemp(`${folder}-`);
    const together = join(own, 'together');
    await mkdir(together);
    const talk = `flite=text='${TALK.repeat(5)}':voice=rms,volume='${shouts ? `if(${LOUD},0.9,0.15)` : 0.15}':eval=frame`;
    // Ten pictures a second for ten seconds: a key frame every 100 frames, so that each segment
    // can begin with one.
    const frames = `${10 * SEGMENT_SECONDS}`;
    await ffmpeg(
      ...['-f', 'lavfi', '-i', talk, '-f', 'lavfi', '-i', 'testsrc2=s=320x180:r=10', '-t', `${MINUTE}`],
      ...['-c:v', 'libx264', '-preset', 'ultrafast', '-pix_fmt', 'yuv420p', '-g', frames, '-keyint_min', frames],
      ...['-sc_threshold', '0', '-c:a', 'aac', '-ar', '48000', '-f', 'hls', '-hls_time', `${SEGMENT_SECONDS}`],
      ...['-hls_list_size', '0', '-hls_segment_filename', join(together, '%d.ts'), join(together, 'index.m3u8')],
    );
    // Another test may have been faster.
    await rename(own, folder).catch(() => rm(own, { recursive: true }));
  }
  return { folder, height: 180, fps: 10 };
}
