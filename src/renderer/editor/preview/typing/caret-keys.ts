import {
  type CaretLine,
  type CaretPosition,
  caretX,
  lineEnd,
  lineOf,
  offsetAbove,
} from '../../../text/layout/carets.ts';

type Key = Pick<KeyboardEvent, 'key' | 'ctrlKey' | 'altKey' | 'metaKey'>;

interface Moved {
  to: CaretPosition;
  /** What the next moves up and down aim for. */
  goalX: number | null;
}

/**
 * Where a key takes the caret on the drawn lines, which the field that is typed in knows nothing of; nothing for the
 * keys that the field handles by itself.
 */
export function moveByLines(
  lines: readonly CaretLine[],
  length: number,
  head: CaretPosition,
  goalX: number | null,
  { key, ctrlKey, altKey, metaKey }: Key,
): Moved | undefined {
  const line = lines[lineOf(lines, head)];
  if (!line || altKey || metaKey) return undefined;
  if (key === 'PageUp') return { to: { offset: 0, upstream: false }, goalX };
  if (key === 'PageDown') return { to: { offset: length, upstream: false }, goalX };
  if (ctrlKey) return undefined;
  if (key === 'Home') return { to: { offset: line.start, upstream: false }, goalX };
  if (key === 'End') return { to: lineEnd(line), goalX };
  if (key !== 'ArrowUp' && key !== 'ArrowDown') return undefined;
  const goal = goalX ?? caretX(line, head.offset);
  return { to: offsetAbove(lines, head, key === 'ArrowUp' ? -1 : 1, goal), goalX: goal };
}
