/*
 * Builds one readable line from a file drop. The head tells where the pointer was, then comes a
 * part for each file, then notes in brackets. Parts that would be empty are left out together with
 * their punctuation.
 */
import type { FileDrop } from '../../shared/reports/file-drop.ts';

/** A drop of files in one line: where the pointer was, and where each file landed. */
export function fileDropLine(drop: FileDrop): string {
  const pointer = `pointer ${Math.round(drop.x)},${Math.round(drop.y)}`;
  // An empty extension is spelled out, since the line would otherwise begin a file with a bare
  // space.
  const files = drop.files.map(({ ext, kind, landed }) => `${ext || '(no extension)'} ${kind}${landing(landed)}`);
  const notes = [
    ...(drop.waited ? ['placed once a held drag was let go'] : []),
    ...(drop.skipped ? [SKIPPED[drop.skipped]] : []),
  ];
  return [
    headOf(drop, pointer),
    ...(files.length > 0 ? [`: ${files.join('; ')}`] : []),
    ...(notes.length > 0 ? [` (${notes.join(', ')})`] : []),
  ].join('');
}

const SKIPPED = {
  'other-edit': 'not placed: another edit was open by then',
  failed: 'reading the files failed',
};

function headOf({ place, row, lane, at }: FileDrop, pointer: string): string {
  if (place === 'media') return `drop on Media, ${pointer}`;
  if (place === 'none') return `files dragged in left without a drop, last over ${row ?? 'nothing'}, ${pointer}`;
  // Compared with undefined because 0 is a real position, printed as 0.00 s.
  const time = at === undefined ? '?' : inSeconds(at);
  return `drop on the timeline, row ${row ?? 'none'} (${lane ?? '?'}) at ${time}, ${pointer}`;
}

function landing(landed: FileDrop['files'][number]['landed']): string {
  // Without a landing, the file's part ends after its kind.
  if (!landed) return '';
  return landed === 'nowhere' ? ' → nowhere' : ` → ${landed.lane} ${inSeconds(landed.start)}`;
}

const inSeconds = (time: number) => `${time.toFixed(2)} s`;
