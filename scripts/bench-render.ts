/*
 * Makes two test films and a caption picture with FFmpeg in a temporary folder, builds three
 * projects on them and prints how long the app's own encode takes beside a hand-written FFmpeg
 * command. The first two projects go through compare, which runs both sides in turns, keeps the
 * faster run of each and times the loudness measuring apart. The third goes to tryCopyRender, to
 * see whether it is copied and how fast. The app's modules are loaded only once the environment
 * points at the temporary folder, which is removed at the end even when a comparison throws.
 */
import { execFileSync } from 'node:child_process';
import { mkdirSync, mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import type { Project } from '../src/shared/project/document.ts';
import { sampleClip, sampleMedia, sampleProject } from '../src/shared/project/samples.ts';
import { DEFAULT_SETTINGS } from '../src/shared/project/settings.ts';
import { newQueueJob, type QueueJob } from '../src/shared/queue/queue-document.ts';

/**
 * Times renders against one bare FFmpeg command that gives the same picture: npm run bench:render. Nothing else should
 * run on the machine meanwhile.
 */

const folder = mkdtempSync(join(tmpdir(), 'strovia-bench-'));
// Static imports run before this line, so the app's main modules are loaded further down with
// await import, when the variable is already set.
process.env.STROVIA_USER_DATA = folder;
const at = (name: string) => join(folder, name);

/** Arguments as one types them; paths with spaces do not occur here. */
const words = (...texts: string[]) => texts.flatMap((text) => text.split(' '));

/**
 * Blocks until FFmpeg has ended and throws on a failing exit code, so a broken command never
 * passes for a quick one.
 */
const ffmpeg = (...texts: string[]) =>
  execFileSync('ffmpeg', words('-hide_banner -nostdin -y -loglevel error', ...texts), { stdio: 'inherit' });

const SECONDS = 60;
const CUTS = 6;
const CAPTIONS = 24;

function makeFootage(name: string, size: string, seconds: number): string {
  // The noise changes from picture to picture, which gives the encoders more work than the bare
  // test pattern would.
  const picture = `testsrc2=s=${size}:r=30:d=${seconds},noise=alls=8:allf=t`;
  const sound = `sine=frequency=300:sample_rate=48000:duration=${seconds}`;
  const codec = '-c:v libx264 -preset ultrafast -g 60 -pix_fmt yuv420p -c:a aac -ac 2';
  ffmpeg(`-f lavfi -i ${picture} -f lavfi -i ${sound} ${codec}`, at(name));
  return at(name);
}

const wide = makeFootage('wide.mp4', '1920x1080', SECONDS);
const tall = makeFootage('tall.mp4', '1080x1920', 20);
/**
 * The box is centred in its strip: 140 + 800 + 140 = 1080 across and 40 + 80 + 40 = 160 down.
 */
const text = 'color=white@0:s=1080x160,format=rgba,drawbox=x=140:y=40:w=800:h=80:c=white:t=fill';
ffmpeg(`-f lavfi -i ${text} -frames:v 1`, at('text.png'));

/**
 * Each clip lasts 60 / 6 = 10 s and starts in the film where it starts in the project, the third
 * at 20 s in both. So the cuts add up to the whole film, and the bare command can read it without
 * cutting.
 */
const cut = SECONDS / CUTS;
const plain = sampleProject({
  settings: { ...DEFAULT_SETTINGS, fill: 'color', captionPop: false },
  media: [sampleMedia({ path: wide, fps: 30, duration: SECONDS })],
  video: Array.from({ length: CUTS }, (_, index) =>
    sampleClip({ id: `${index}`, start: index * cut, in: index * cut, duration: cut }),
  ),
});
/**
 * 60 / 24 = 2.5 s, with one caption right after the other, so one is due at every moment.
 */
const length = SECONDS / CAPTIONS;
const dressed: Project = {
  ...plain,
  settings: { ...plain.settings, fill: 'blur' },
  captions: Array.from({ length: CAPTIONS }, (_, index) => ({
    id: `c${index}`,
    start: index * length,
    duration: length,
    text: '',
  })),
};
const untouched = sampleProject({
  media: [sampleMedia({ path: tall, width: 1080, height: 1920, fps: 30, duration: 20 })],
  video: [sampleClip({ duration: 20 })],
});

const { loadSettings } = await import('../src/main/core/settings.ts');
await loadSettings(at('settings.json'), at('videos'));
const { encodeRender } = await import('../src/main/render/encode-render.ts');
const { measureLoudness } = await import('../src/main/render/loudness.ts');
const { tryCopyRender } = await import('../src/main/render/copy-render.ts');
const { textImagesDir } = await import('../src/main/render/render-files.ts');

/**
 * Gives the seconds of encodeRender alone: the job, its folder and the loudness are ready before
 * the clock starts. The id is the same for each run, so runs follow one another and must not
 * overlap.
 */
async function encodeSeconds(project: Project): Promise<number> {
  const id = '00000000-0000-4000-8000-000000000000';
  const texts: QueueJob['texts'] = {};
  mkdirSync(textImagesDir(id), { recursive: true });
  // All captions share the one picture that the bare command lays over too.
  for (const caption of project.captions) texts[caption.id] = { path: at('text.png'), h: 8 };
  const job = newQueueJob(id, project, [{ groupId: null, folder, name: null }], texts, 0);
  const loudness = await measureLoudness(project);
  const signal = new AbortController().signal;
  const started = performance.now();
  const common = { job, output: at('out.mp4'), encoder: 'libx264' as const, loudness, signal };
  const result = await encodeRender({ ...common, onStart: () => {}, onProgress: () => {} });
  // A failed encode comes back with a code, and without this check its short time would count.
  if (result.code !== 0) throw new Error(result.stderr);
  return (performance.now() - started) / 1000;
}

const BARE_CODEC = '-c:v libx264 -preset veryfast -crf 20 -pix_fmt yuv420p -c:a aac -b:a 192k';

function bareSeconds(graph: string): number {
  const started = performance.now();
  ffmpeg(`-i ${wide} ${graph} ${BARE_CODEC}`, at('bare.mp4'));
  return (performance.now() - started) / 1000;
}

const rows: [name: string, render: number, bare: number, loudness: number][] = [];
async function compare(name: string, project: Project, graph: string) {
  // Timed here by itself, since encodeSeconds measures the loudness again outside its clock. The
  // printed seconds therefore come on top of the render's.
  const started = performance.now();
  await measureLoudness(project);
  const loudness = (performance.now() - started) / 1000;
  // In turns, since other work on the machine comes and goes.
  const [renders, others]: [number[], number[]] = [[], []];
  for (let run = 0; run < 2; run++) {
    renders.push(await encodeSeconds(project));
    others.push(bareSeconds(graph));
  }
  rows.push([name, Math.min(...renders), Math.min(...others), loudness]);
}
try {
  // 1920x1080 at a width of 1080 is 607.5 high, which -2 turns into the even 608; the padding
  // above is then (1920 - 608) / 2 = 656.
  await compare('plain cut', plain, '-vf scale=1080:-2,pad=1080:1920:0:(oh-ih)/2');
  const captions = dressed.captions.map(({ start, duration }, index) => {
    // between includes both ends, so the millisecond taken off keeps two captions from showing at
    // once: the first ends at 2.499 and the second begins at 2.5, which is exactly a picture at 30
    // fps. The backslashes keep the commas from ending the filter.
    const shown = `enable=between(t\\,${start}\\,${start + duration - 0.001})`;
    return `[p${index}][1:v]overlay=0:1708:${shown}[p${index + 1}]`;
  });
  // Blurs at 136x240, about 1/64 of the final pixels, and enlarges afterwards, which is far
  // cheaper than blurring at full size.
  const blur =
    'scale=136:240:force_original_aspect_ratio=increase,crop=136:240,gblur=12,eq=saturation=1.25,scale=1080:1920';
  const fill = `[0:v]split[a][b];[a]${blur}[bg];[b]scale=1080:-2[fg];[bg][fg]overlay=0:(H-h)/2[p0]`;
  const graph = [fill, ...captions].join(';');
  // Caption 23, the last, writes to p24, so the label with the count itself is the finished
  // picture.
  const ends = `-map [p${CAPTIONS}] -map 0:a`;
  await compare('blurred fill and captions', dressed, `-i ${at('text.png')} -filter_complex ${graph} ${ends}`);

  for (const [name, render, bare, loudness] of rows) {
    const times = `${render.toFixed(1)} s, bare ${bare.toFixed(1)} s, ratio ${(render / bare).toFixed(2)}`;
    console.log(`${name}: ${times}; loudness ${loudness.toFixed(1)} s more`);
  }
  const loudness = await measureLoudness(untouched);
  const started = performance.now();
  const copied = await tryCopyRender(untouched, at('copy.mp4'), loudness, new AbortController().signal);
  const seconds = ((performance.now() - started) / 1000).toFixed(2);
  console.log(`untouched clip of 20 s: ${copied ? 'copied' : 'NOT copied'} in ${seconds} s`);
} finally {
  rmSync(folder, { recursive: true });
}
