/*
 * Turns what whisper-server printed and how its process ended into a console line and a usage
 * report, either for a stop nobody asked for or for the device it runs on. The output is parsed
 * when a report is made, so what has not been printed by then is missing from it.
 */
import { setTimeout as sleep } from 'node:timers/promises';
import { trackUsageOnce } from '../../reports/track-usage.ts';
import { exitText, whisperCards, whisperDevice, whisperDeviceName, whisperLines } from './server-output.ts';
import type { WhisperServer } from './whisper-server.ts';

const OUTPUT_WAIT_MS = 2000;

/** Tells that the server ended although nobody asked it to. */
export async function reportWhisperStop(server: WhisperServer, during: 'starting' | 'transcribing') {
  // The lines that explain a crash may arrive after the exit, so the report waits for the end of
  // the output, but 2 seconds at most; the timer doesn't keep the app from quitting.
  await Promise.race([server.outputEnded, sleep(OUTPUT_WAIT_MS, undefined, { ref: false })]);
  const { model, device, process, output } = server;
  const graphicsCard = device !== 'processor';
  const facts = (lines: number) => ({
    during,
    graphicsCard,
    model,
    exit: exitText(process.exitCode, process.signalCode),
    device: whisperDeviceName(output()) ?? null,
    cards: whisperCards(output())
      .map(({ name }) => name)
      .join(' / '),
    whisperLines: whisperLines(output(), lines),
  });
  console.warn(`[captions] whisper-server stopped by itself while ${during}`, facts(12));
  trackUsageOnce(`whisper-stopped-${graphicsCard}-${during}`, 'whisper_stopped', facts(5));
}

/** Tells on which device a server for a card ended up. */
export function reportWhisperDevice({ model, device, output }: WhisperServer) {
  const cards = whisperCards(output());
  // Undefined for the processor or a backend other than Vulkan, for instance; then the name stands
  // alone and builtIn is reported as false.
  const used = cards.find((card) => card.device === whisperDevice(output()));
  const name = whisperDeviceName(output()) ?? '?';
  const withKind = (listed: { name: string; isBuiltIn: boolean }) =>
    listed.isBuiltIn ? `${listed.name} (built in)` : listed.name;
  console.info(`[captions] whisper is on ${used ? withKind(used) : name}`);
  trackUsageOnce('whisper-device', 'whisper_device', {
    device: name,
    builtIn: used?.isBuiltIn ?? false,
    picked: device !== 'processor' && device.card !== null,
    model,
    listed: cards.map(withKind).join(' / '),
  });
}
