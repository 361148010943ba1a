import type { Encoder } from '../settings/choices.ts';
import { encoderArgs } from './encoders.ts';
import { QUIET, SOUND_CODEC } from './render-args.ts';

/** A clip like a fast game: full HD at 60 frames per second, with noise that gives encoders work. */
export function benchmarkSourceArgs(output: string, seconds: number): string[] {
  const picture = `testsrc2=size=1920x1080:rate=60:duration=${seconds},noise=alls=10:allf=t`;
  return [
    ...QUIET,
    ...['-f', 'lavfi', '-i', picture, '-f', 'lavfi', '-i', `sine=frequency=440:duration=${seconds}`],
    ...['-c:v', 'libx264', '-preset', 'ultrafast', '-pix_fmt', 'yuv420p'],
    ...['-b:v', '8M', '-maxrate', '8M', '-bufsize', '16M', '-g', '120'],
    ...['-c:a', 'aac', output],
  ];
}

/** About what a render asks of the machine: cut, enlarge, lay something over it, encode. */
export function benchmarkEncodeArgs(source: string, encoder: Encoder): string[] {
  const graph = [
    '[0:v]crop=ih*9/16:ih,scale=1080:1920[v]',
    'color=c=white@0.5:s=1080x200:r=60,format=rgba[c]',
    '[v][c]overlay=0:1500:shortest=1:format=auto[out]',
  ];
  return [
    ...QUIET,
    ...['-i', source, '-filter_complex', graph.join(';'), '-map', '[out]'],
    ...encoderArgs(encoder),
    ...['-map', '0:a', '-af', 'loudnorm=I=-14:TP=-1.5:LRA=11,aresample=48000,aformat=channel_layouts=mono'],
    ...SOUND_CODEC,
    ...['-f', 'null', '-'],
  ];
}
