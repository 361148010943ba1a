import { setImmediate as nextRound } from 'node:timers/promises';
import type { CaptionWord } from '../../../shared/project/caption.ts';
import type { SpokenLanguage } from '../../../shared/project/spoken-languages.ts';
import type { TranscriptionModel } from '../../../shared/settings/choices.ts';
import { stopUsingCard } from '../models/graphics-card.ts';
import { ensureWhisperServer } from '../server/ensure-server.ts';
import { reportStop } from '../server/running-server.ts';
import { countStopOnPickedCard } from '../server/start-on-card.ts';
import { whisperRequest } from '../server/whisper-request.ts';
import { type WhisperServer, waitForExit } from '../server/whisper-server.ts';
import { cleanHeardWords } from '../words/clean-words.ts';
import { loopedLines, replaceLoopedLine } from '../words/looped-lines.ts';
import { gapsToHearAgain, hearAgainWindow, mergeReheardWords } from '../words/skipped-speech.ts';
import type { SoundSpan } from '../words/spans.ts';
import { speechMask } from '../words/speech-mask.ts';
import { wavFile } from '../words/wav.ts';
import type { HeardLine } from '../words/whisper-answer.ts';

/** Samples in a second: what speech models hear. */
export const SPEECH_SAMPLE_RATE = 16_000;

/** Seconds of silence added for each try: some sounds crash the server by how they end. */
const SILENCE_PADDINGS = [0, 0.5, 1.7];
const PIECE_SECONDS = 30;

interface HearingOptions {
  readonly model: TranscriptionModel;
  readonly language: SpokenLanguage;
  readonly signal: AbortSignal;
  /** How long the server may stay silent. */
  readonly stallMs: number;
  /** Hears what the server prints during the first request. */
  readonly onOutput?: (text: string) => void;
  /** After it. */
  readonly onHeard?: () => void;
  /** Before each stretch that is heard again: how much of that is done, from 0 to 1, and the seconds still to go. */
  readonly onAgain?: (why: 'loop' | 'gap', done: number, remainingSeconds: number) => void;
}

interface HeardSound {
  /** In seconds of the sound. */
  readonly words: readonly CaptionWord[];
  /** Of the request that succeeded. */
  readonly seconds: number;
  readonly onCard: boolean;
}

/** Turns samples into words: hears them, and hears again where the model got stuck or skipped something. */
export async function hearSound(
  samples: Int16Array,
  speech: Promise<readonly SoundSpan[] | null>,
  options: HearingOptions,
): Promise<HeardSound> {
  const { model, onHeard, onAgain } = options;
  const first = await hearWithTries(samples, options);
  onHeard?.();
  const spans = await speech;
  const pieceSeconds = first.seconds / Math.max(1, Math.ceil(samples.length / SPEECH_SAMPLE_RATE / PIECE_SECONDS));

  let lines: readonly HeardLine[] = first.lines;
  const loops = loopedLines(lines);
  for (const [place, loop] of loops.entries()) {
    onAgain?.('loop', place / loops.length, pieceSeconds * (loops.length - place));
    const again = await hearStretch(samples, loop, options, 'a repeated line');
    if (again) lines = replaceLoopedLine(lines, again.lines, again.window.start, loop);
  }

  // Long sounds take a moment at each of these steps, and the window wants to be answered between them.
  const mask = speechMask(samples, SPEECH_SAMPLE_RATE);
  await nextRound();
  let words: readonly CaptionWord[] = cleanHeardWords(lines, model, { mask, spans });
  await nextRound();
  const gaps = gapsToHearAgain(lines, words, spans);
  for (const [place, gap] of gaps.entries()) {
    onAgain?.('gap', place / gaps.length, pieceSeconds * (gaps.length - place));
    const again = await hearStretch(samples, gap, options, 'a skipped stretch');
    if (!again || loopedLines(again.lines).length > 0) continue;
    const { start } = again.window;
    const heard = cleanHeardWords(again.lines, model, {
      mask: speechMask(again.sound, SPEECH_SAMPLE_RATE),
      spans: spans?.map((span) => ({ start: span.start - start, end: span.end - start })) ?? null,
    });
    const moved = heard.map((word) => ({ ...word, start: word.start + start, end: word.end + start }));
    words = mergeReheardWords(words, moved, gap);
  }
  return { words, seconds: first.seconds, onCard: first.onCard };
}

async function hearWithTries(
  samples: Int16Array,
  options: HearingOptions,
  [silence = 0, ...moreTries]: readonly number[] = SILENCE_PADDINGS,
  stopsOnCard = 0,
) {
  const { model, onOutput, ...request } = options;
  const server = await ensureWhisperServer(model, request.signal);
  const started = performance.now();
  try {
    const wav = wavFile(samples, SPEECH_SAMPLE_RATE, silence);
    const lines = await whisperRequest(server, { ...request, wav, onOutput });
    return { lines, seconds: (performance.now() - started) / 1000, onCard: server.device !== 'processor' };
  } catch (error) {
    request.signal.throwIfAborted();
    const hasStopped = await waitForExit(server.process, 2000);
    if (hasStopped) await reportStop(server, 'transcribing');
    if (!hasStopped || moreTries.length === 0) throw error;
    console.warn('[captions] whisper-server stopped mid-transcription; trying again');
    const stops = stopsOnCard + ((await stoppedOnItsOwnCard(server)) ? 1 : 0);
    if (stops === 2) stopUsingCard();
    return hearWithTries(samples, options, moreTries, stops);
  }
}

/** Whether it was on a card that nobody picked for it. */
const stoppedOnItsOwnCard = async (server: WhisperServer) =>
  !(await countStopOnPickedCard(server)) && server.device !== 'processor';

/** Hears a stretch with some sound around it. What goes wrong costs nothing but the better words. */
async function hearStretch(
  samples: Int16Array,
  stretch: SoundSpan,
  { model, language, signal, stallMs }: HearingOptions,
  what: string,
) {
  const window = hearAgainWindow(stretch, samples.length / SPEECH_SAMPLE_RATE);
  const sound = samples.subarray(
    Math.round(window.start * SPEECH_SAMPLE_RATE),
    Math.round(window.end * SPEECH_SAMPLE_RATE),
  );
  try {
    const server = await ensureWhisperServer(model, signal);
    const wav = wavFile(sound, SPEECH_SAMPLE_RATE);
    return { window, sound, lines: await whisperRequest(server, { wav, language, stallMs, signal }) };
  } catch (error) {
    signal.throwIfAborted();
    console.warn(`[captions] couldn't hear ${what} again`, error);
    return null;
  }
}
