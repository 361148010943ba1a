import { decimal, fixed } from './numbers.ts';

/** Filter options that change from frame to frame; frames are numbered from the start of the filtered stream. */

/** An expression that gives every frame its own value: a balanced tree, so that it stays quick to evaluate. */
export function frameSwitch(values: readonly number[], fps: number, places = 4): string {
  const texts = values.map((value) => decimal(value, places));
  const [first = '0'] = texts;
  if (texts.every((text) => text === first)) return first;
  const pick = (from: number, to: number): string => {
    if (to - from === 1) return texts[from] ?? first;
    const middle = Math.floor((from + to) / 2);
    const border = fixed((middle - 0.5) / fps, 6);
    return `if(lt(t\\,${border})\\,${pick(from, middle)}\\,${pick(middle, to)})`;
  };
  return pick(0, texts.length);
}

type Options = Record<string, number>;

/** A filter whose options take no expressions: it starts with the first frame's, and commands change them. */
export function commandedFilter(filter: string, name: string, fps: number, frames: readonly Options[]): string {
  const texts = frames.map((options) =>
    Object.entries(options).map(([option, value]) => ({ option, text: decimal(value, 4) })),
  );
  const target = `${filter}@${name}`;
  const commands = texts.flatMap((options, frame) => {
    const before = texts[frame - 1];
    if (!before) return [];
    const at = fixed((frame - 0.25) / fps, 6);
    return options
      .filter(({ text }, index) => text !== before[index]?.text)
      .map(({ option, text }) => `${at} ${target} ${option} ${text}`);
  });
  const first = texts[0]?.map(({ option, text }) => `${option}=${text}`).join(':');
  return `${commands.length > 0 ? `sendcmd=c='${commands.join(';')}',` : ''}${target}=${first}`;
}
