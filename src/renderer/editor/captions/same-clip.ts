import type { Project } from '../../../shared/project/document.ts';
import { sameValue } from '../../../shared/project/same-value.ts';
import { transcriptionLeadIn, whisperAudioArgs } from '../../../shared/render/transcription-args.ts';
import type { Editor } from '../controller/editor.ts';

/** What captions are made from, and what they would replace. */
const madeFrom = (clip: Project) => [
  clip.id,
  whisperAudioArgs(clip, 'captions.wav') ?? null,
  // The same sound is taken for a clip that begins a second later, with a second more before it.
  transcriptionLeadIn(clip),
  clip.captionsLanguage,
  clip.captions,
  clip.captionWords,
];

interface ClipWatch {
  /** Whether captions that were asked for when the watch began still fit, and take nothing from the user's hands. */
  readonly isSame: () => boolean;
  readonly end: () => void;
}

/** Watches a clip, and whether somebody types in its captions, while new ones are made. */
export function watchClip({ now, pointerHeld }: Editor, clip: Project): ClipWatch {
  const before = madeFrom(clip);
  const listening = new AbortController();
  let isTyped = false;
  const hear = ({ target }: Event) => {
    isTyped ||= target instanceof Element && target.closest('[data-caption-editor]') !== null;
  };
  addEventListener('input', hear, { capture: true, signal: listening.signal });
  return {
    isSame: () => {
      const { base, dragging } = now();
      return !isTyped && !dragging && !pointerHeld() && base !== null && sameValue(before, madeFrom(base.present));
    },
    end: () => listening.abort(),
  };
}
