import type { AppSettings } from '../../shared/settings/app-settings.ts';
import type { UsageProps } from './usage-props.ts';

const KEYS = {
  style: 'highlightCaptionStyle',
  emojis: 'highlightCaptionEmojis',
  hashtags: 'highlightCaptionHashtags',
} as const;

/** How the user wants the captions of highlights from now on; null when a change left that alone. */
export function highlightCaptionChange(before: AppSettings, after: AppSettings): UsageProps | null {
  const changed = Object.entries(KEYS).filter(([, key]) => before[key] !== after[key]);
  if (changed.length === 0) return null;
  return {
    changed: changed.map(([name]) => name).join(','),
    style: after.highlightCaptionStyle,
    emojis: after.highlightCaptionEmojis,
    hashtags: after.highlightCaptionHashtags,
  };
}
