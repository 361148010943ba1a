/*
 * Decides which graphics card whisper-server runs on and remembers the outcome for the next start.
 * It begins with the remembered card, or with the server's own choice where there is none, then
 * reads from the output which device was taken and moves to a better card if one is listed. A card
 * is remembered only after the server has started on it, and forgotten when it fails.
 */
import { setTimeout as sleep } from 'node:timers/promises';
import type { TranscriptionModel } from '../../../shared/settings/choices.ts';
import { forgetCard, rememberCard, rememberedCard } from './card-memory.ts';
import { startServer, whisperServer } from './running-server.ts';
import { betterCard, cardToTry, whisperDevice, whisperDeviceName } from './server-output.ts';
import { reportWhisperDevice } from './server-reports.ts';
import { hasEnded, type WhisperServer } from './whisper-server.ts';

const DEVICE_WAIT_MS = 2000;

/** Starts the server on a graphics card, and on a better one than it takes by itself where there is one. */
export async function startOnCard(model: TranscriptionModel, signal: AbortSignal): Promise<WhisperServer> {
  const start = (card: number | null) => startServer(model, { card }, signal);
  const remembered = await rememberedCard();
  let { hasFailed } = remembered;
  let server: WhisperServer;
  try {
    server = await start(remembered.device);
  } catch (error) {
    // An abort also makes the start fail, but says nothing about the card, so it must neither
    // forget one nor try another.
    signal.throwIfAborted();
    if (remembered.device !== null) {
      console.warn("[captions] whisper-server didn't start on the card picked before");
      await forgetCard();
      // Keeps the code below from moving straight back to the card that has just failed.
      hasFailed = true;
      server = await start(null);
    } else {
      // With own choice 0 crashed and cards 0 (built in) and 1 listed, this is card 1. Without a
      // usable list there is nothing to try, and the first error goes to the caller.
      const card = hasFailed ? undefined : betterCard(whisperServer()?.output() ?? '');
      if (!card) throw error;
      console.warn(`[captions] whisper-server didn't start; trying the card (--device ${card.device})`);
      server = await start(card.device);
      await rememberCard(card.device);
      reportWhisperDevice(server);
      return server;
    }
  }
  if (!hasFailed) server = await moveToBetterCard(server, start, signal);
  reportWhisperDevice(server);
  return server;
}

async function moveToBetterCard(
  server: WhisperServer,
  start: (card: number | null) => Promise<WhisperServer>,
  signal: AbortSignal,
): Promise<WhisperServer> {
  // The server may be ready before its device can be read from the output, and without the device
  // cardToTry finds nothing.
  await untilDeviceIsKnown(server);
  const card = cardToTry(server.output());
  if (!card) return server;
  const used = whisperDeviceName(server.output());
  console.info(`[captions] whisper took ${used}; starting it on ${card.name} (--device ${card.device})`);
  try {
    const moved = await start(card.device);
    await rememberCard(card.device);
    return moved;
  } catch {
    signal.throwIfAborted();
    console.warn(`[captions] whisper-server didn't start on ${card.name}; on ${used}, as it picked`);
    await forgetCard();
    return start(null);
  }
}

async function untilDeviceIsKnown({ process, output }: WhisperServer) {
  const latest = performance.now() + DEVICE_WAIT_MS;
  // Gives up after about 2 seconds or once the process has ended; the device is then still unknown
  // and the server stays where it is.
  while (whisperDevice(output()) === undefined && !hasEnded(process) && performance.now() < latest) await sleep(50);
}

/**
 * Lives as long as the app runs and isn't reset by transcriptions that go well, so the two crashes
 * needn't follow each other directly.
 */
let stopsOnPickedCard = 0;

/** Counts a crash on a card that Strovia picked. After the second one whisper-server chooses by itself again. */
export async function countStopOnPickedCard({ device }: WhisperServer): Promise<boolean> {
  if (device === 'processor' || device.card === null) return false;
  stopsOnPickedCard++;
  if (stopsOnPickedCard === 2) {
    stopsOnPickedCard = 0;
    console.warn('[captions] whisper stopped twice on the card Strovia picked; its own pick now');
    await forgetCard();
  }
  return true;
}
