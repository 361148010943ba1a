import type { Translator } from '../../shared/words/translator.ts';
import { queueMessages } from './queue-messages.ts';

export interface PlacedFile {
  /** What the screen calls the place that it is for. */
  readonly place: string;
  /** null where the file is missing. */
  readonly path: string | null;
}

/** How a failed render stands that has its files in some places; null where there is none at all. */
export function partlySaved(files: readonly PlacedFile[], t: Translator): { title: string; missing: string } | null {
  const left = files.filter(({ path }) => path === null);
  if (left.length === files.length) return null;
  const places = [...new Set(left.map(({ place }) => place))].join(', ');
  return {
    title: t(queueMessages.savedPartly, { saved: files.length - left.length, count: files.length }),
    missing: t(queueMessages.notSavedFor, { places }),
  };
}
