import { type SleepBlockKind, startSleepBlock } from '../../platform/desktop/sleep-block.ts';
import { awakeMessages } from './awake-messages.ts';
import { translate } from './translate.ts';

/** Work that must not be cut short by the computer going to sleep, and what the system has to hold off for it. */
const BLOCKS = {
  render: 'prevent-display-sleep',
  recording: 'prevent-app-suspension',
  captions: 'prevent-app-suspension',
  download: 'prevent-app-suspension',
  highlights: 'prevent-app-suspension',
} as const satisfies Record<string, SleepBlockKind>;
type AwakeKind = keyof typeof BLOCKS;

type StopBlock = () => Promise<void>;

function strongestHold(kinds: readonly AwakeKind[]): SleepBlockKind | null {
  const blocks = kinds.map((kind) => BLOCKS[kind]);
  return blocks.find((block) => block === 'prevent-display-sleep') ?? blocks.at(-1) ?? null;
}

/** Combines all holds into one block of the system, of the strongest kind that any of them needs. */
export function createStayAwake(start: (kind: SleepBlockKind) => Promise<StopBlock>) {
  const holds = new Set<{ kind: AwakeKind }>();
  let current: { kind: SleepBlockKind; stop: StopBlock | null } | null = null;
  let settled = Promise.resolve();

  /** A block is stopped only when its successor stands, so that the computer is never left unguarded. */
  const settle = async () => {
    const needed = strongestHold([...holds].map(({ kind }) => kind));
    if (needed === (current?.kind ?? null)) return;
    const old = current?.stop ?? null;
    const next = needed && (await start(needed).catch(logRefusal));
    current = needed && { kind: needed, stop: next ?? old };
    if (next || !needed) await old?.().catch(logStuck);
  };
  const change = () => {
    settled = settled.then(settle);
  };

  return (kind: AwakeKind): (() => void) => {
    const hold = { kind };
    holds.add(hold);
    change();
    return () => {
      if (holds.delete(hold)) change();
    };
  };
}

const logRefusal = (error: unknown) => {
  console.warn("[stay-awake] couldn't keep the computer awake:", error);
  return null;
};
const logStuck = (error: unknown) => console.warn("[stay-awake] couldn't let the computer sleep again:", error);

/** Keeps the computer awake until the answered function is called. */
export const holdAwake = createStayAwake((kind) =>
  startSleepBlock(kind, { application: 'Strovia', reason: translate(awakeMessages.atWork) }),
);
