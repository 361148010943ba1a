import { CEILING_DB, type LoudnessLevel } from '../../../../shared/render/sound-filters.ts';

/**
 * What the preview plays passes the chain that renders have: every sound into one mix, which is brought to its loudness
 * and held under a limiter, then the project's own volume. Only the listener's volume comes on top. The chain lives as
 * long as the page, and every preview uses it.
 */

const LIMITER = { threshold: CEILING_DB, knee: 0, ratio: 20, attack: 0.001, release: 0.2 } as const;
/** Seconds in which the loudness glides most of the way to a new gain. */
const GLIDE = 0.05;
/** Milliseconds without playing after which the chain sleeps. */
const REST_MS = 3000;

export interface Output {
  readonly context: AudioContext;
  /** Where every sound goes. */
  readonly mix: GainNode;
  readonly limiter: DynamicsCompressorNode;
  readonly out: GainNode;
  readonly listen: GainNode;
  /** The gain that the mix glides to. */
  loudness: number;
}

let output: Output | undefined;
/** Sound of a video that went through the chain stood still once, so none does any more. */
let bypassed = false;
let rest: ReturnType<typeof setTimeout> | undefined;
/** The level of each video that plays through the chain. */
const routed = new WeakMap<HTMLMediaElement, GainNode>();

const decibels = (db: number) => 10 ** (db / 20);
/** What the browser's compressor adds by itself. */
const makeupDb = (ratio: number) => 0.6 * -LIMITER.threshold * (1 - 1 / ratio);

/** The chain, built when it is first asked for; a machine that can't build it plays without. */
export function previewOutput(): Output | undefined {
  try {
    output ??= build();
  } catch (error) {
    console.warn("[preview-sound] couldn't build the sound chain:", error);
  }
  return output;
}

function build(): Output {
  const context = new AudioContext();
  const limiter = context.createDynamicsCompressor();
  const [mix, out, listen] = [context.createGain(), context.createGain(), context.createGain()];
  mix.connect(limiter).connect(out).connect(listen).connect(context.destination);
  setLimiter(limiter, false);
  return { context, mix, limiter, out, listen, loudness: 1 };
}

function setLimiter(limiter: DynamicsCompressorNode, on: boolean) {
  for (const key of ['threshold', 'knee', 'attack', 'release'] as const) limiter[key].value = LIMITER[key];
  limiter.ratio.value = on ? LIMITER.ratio : 1;
}

/** A video whose sound passes the chain stands still while that sleeps, so it is woken before anything plays. */
export function wake() {
  clearTimeout(rest);
  output?.context.resume().catch(() => {});
}

export const isAwake = () => output?.context.state === 'running';

/** As long as the chain runs, the browser keeps every video whose sound ever passed it. */
export function letSleep() {
  clearTimeout(rest);
  rest = setTimeout(() => output?.context.suspend().catch(() => {}), REST_MS);
}

/** `master` is the project's volume, `listening` the listener's. */
export function setPreviewSound(level: LoudnessLevel | null, master: number, listening: number) {
  const chain = previewOutput();
  if (!chain) return;
  const loudness = level ? decibels(level.gainDb) : 1;
  if (Math.abs(loudness - chain.loudness) > 0.0001) {
    chain.loudness = loudness;
    // Asleep, it would glide only when the next sound begins.
    if (isAwake()) chain.mix.gain.setTargetAtTime(loudness, chain.context.currentTime, GLIDE);
    else chain.mix.gain.value = loudness;
  }
  setLimiter(chain.limiter, level !== null);
  chain.out.gain.value = level ? master * decibels(-makeupDb(LIMITER.ratio)) : master;
  chain.listen.gain.value = listening;
}

/** Sets how loud a video is. `after` is what comes behind the mix, for a video that does not pass it. */
export function setVideoLevel(video: HTMLMediaElement, level: number, after: number, loudness: LoudnessLevel | null) {
  const gain = routed.get(video);
  if (gain) {
    video.volume = 1;
    video.muted = false;
    gain.gain.value = level;
    return;
  }
  const own = level * after * (loudness ? decibels(loudness.gainDb) : 1);
  video.volume = Math.min(1, own);
  video.muted = own === 0;
}

/**
 * Takes an element's sound for the chain, and answers what sets how loud it is. Renders give a single channel to both
 * sides with 3 dB less on each, and browsers do that to the middle of surround sound: among six channels it is there.
 */
export function takeSound({ context }: Output, element: HTMLMediaElement): GainNode {
  const gain = new GainNode(context, { channelCount: 6, channelCountMode: 'explicit' });
  context.createMediaElementSource(element).connect(gain);
  return gain;
}

/** Leads a video's sound through the chain; an element can be led there only once. */
export function route(video: HTMLMediaElement) {
  const chain = bypassed || routed.has(video) ? undefined : previewOutput();
  if (!chain) return;
  try {
    const gain = takeSound(chain, video);
    gain.connect(chain.mix);
    routed.set(video, gain);
  } catch {
    // It plays its own sound.
  }
}

export const isRouted = (video: HTMLMediaElement) => routed.has(video);

/** Gives the chain up for videos for good; other sounds get a new one. */
export function bypass() {
  bypassed = true;
  output?.context.close().catch(() => {});
  output = undefined;
}
