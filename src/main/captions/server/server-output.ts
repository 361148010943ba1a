import { redactPaths } from '../../../shared/redact-paths.ts';

/** What whisper-server tells on its error output about the devices of this computer and its own. */

const NAME_CHARS = 200;

/** A graphics device that it can use through Vulkan. */
interface WhisperCard {
  readonly device: number;
  readonly name: string;
  /** Part of the processor, and hardly faster than it. */
  readonly isBuiltIn: boolean;
}

/** A Vulkan device's number, or a word; undefined as long as it has not said. */
type WhisperDevice = number | 'processor' | 'other' | undefined;

/** Some builds list the devices first, under the same name. */
const INIT = /^whisper_backend_init_gpu: (.*(?:using|no GPU).*)$/m;

export function whisperDevice(output: string): WhisperDevice {
  const line = INIT.exec(output)?.[1];
  if (line === undefined) return undefined;
  if (line.includes('no GPU found')) return 'processor';
  const vulkan = /using Vulkan(\d+) backend/.exec(line);
  return vulkan ? Number(vulkan[1]) : 'other';
}

export function whisperCards(output: string): WhisperCard[] {
  return [...output.matchAll(/^ggml_vulkan: (\d+) = (.+)$/gm)].map(([, device, description = '']) => {
    const [name = '', ...facts] = description.split(' | ').map((piece) => piece.trim());
    return {
      device: Number(device),
      name: name.replace(/\s*\([^()]*\)$/, '').slice(0, NAME_CHARS),
      isBuiltIn: facts.includes('uma: 1'),
    };
  });
}

export function whisperDeviceName(output: string): string | undefined {
  const device = whisperDevice(output);
  if (device === undefined || device === 'processor') return device;
  const backend = /using (.+?) backend/.exec(INIT.exec(output)?.[1] ?? '')?.[1] ?? 'other';
  const card = whisperCards(output).find((listed) => listed.device === device);
  return (card?.name ?? backend).slice(0, NAME_CHARS);
}

/** The card that would be better than what whisper-server took by itself. */
export function cardToTry(output: string): WhisperCard | undefined {
  const device = whisperDevice(output);
  const cards = whisperCards(output);
  const onWeak = device === 'processor' || cards.some((card) => card.device === device && card.isBuiltIn);
  return onWeak ? cards.find(({ isBuiltIn }) => !isBuiltIn) : undefined;
}

/** The card to try after a start that failed, unless that one was on it. */
export function betterCard(output: string): WhisperCard | undefined {
  const device = whisperDevice(output);
  const failed = typeof device === 'number' ? device : 0;
  const card = whisperCards(output).find(({ isBuiltIn }) => !isBuiltIn);
  return card?.device === failed ? undefined : card;
}

/** The pieces of output that belong into the log. */
export const deviceLines = (text: string): string[] =>
  text.split(/\r?\n/).flatMap((line) => {
    const device = /^ggml_vulkan: \d+ = [^|]*/.exec(line) ?? INIT.exec(line);
    return device ? [device[0].trim()] : [];
  });

const LOG_PREFIX = /^\[[\d\s.:,/-]*:(VERBOSE|INFO|WARNING|ERROR|FATAL):[^\]]*\]/;
const SOURCE_FILE = /(?:[a-z]:)?[^\s:]*[\\/]([^\s:\\/]+\.(?:c|cc|cpp|h|hpp|m|mm|comp):\d+)/gi;

/** The last lines, each once, without the user's paths. */
export function whisperLines(output: string, most: number): string {
  const lines = output
    .split(/\r?\n/)
    .map((line) => line.trim())
    .filter((line) => line !== '' && !line.includes('progress =') && !LOG_PREFIX.test(line))
    .map((line) => redactPaths(line.replace(SOURCE_FILE, '$1')).slice(0, NAME_CHARS));
  const latestFirst = [...new Set(lines.toReversed())];
  return latestFirst.slice(0, most).toReversed().join('\n');
}

/** As Windows and its users write the exit codes of crashes. */
export function exitText(code: number | null, signal: NodeJS.Signals | null): string {
  if (signal) return `signal ${signal}`;
  if (code === null) return 'unknown';
  return code >>> 0 >= 0x8000_0000 ? `0x${(code >>> 0).toString(16).toUpperCase()}` : String(code);
}
