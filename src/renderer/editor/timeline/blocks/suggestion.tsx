/*
 * Fills the block of a suggested facecam with a label and two buttons, as far as its width allows.
 * Each button hands the block's id to takeUpFacecam or ignoreFacecam. Their pointer presses stop
 * at the button, so the timeline beneath does not take them up, while the click still arrives.
 */
import type { PointerEvent } from 'react';
import type { Translator } from '../../../../shared/words/translator.ts';
import { useEditor } from '../../controller/editor-context.ts';
import { ignoreFacecam, takeUpFacecam } from '../../facecams/choose-facecam.ts';
import { facecamMessages } from '../../facecams/facecam-messages.ts';
import { timelineMessages } from '../timeline-messages.ts';
import { suggestionRoom } from './suggestion-room.ts';

interface SuggestionProps {
  blockId: string;
  width: number;
  t: Translator;
}

/** In the block of a facecam that was only found: to use it or not. */
export function Suggestion({ blockId, width, t }: SuggestionProps) {
  const editor = useEditor();
  const words = {
    label: t(timelineMessages.suggested),
    use: t(facecamMessages.use),
    ignore: t(facecamMessages.ignore),
  };
  // Measured with the translated words, so a longer language needs a wider block for the same
  // buttons. The label shows only where both buttons fit, and a block too narrow for the first
  // button gets an empty span.
  const room = suggestionRoom(width, words);
  return (
    <span className="sv-words">
      {room.label && <b>{words.label}</b>}
      {room.use && (
        <button
          type="button"
          className="sv-chip on"
          onPointerDown={keepPress}
          onClick={() => takeUpFacecam(editor, blockId, 'timeline')}
        >
          {words.use}
        </button>
      )}
      {room.ignore && (
        <button
          type="button"
          className="sv-chip"
          onPointerDown={keepPress}
          onClick={() => ignoreFacecam(editor, blockId, 'timeline')}
        >
          {words.ignore}
        </button>
      )}
    </span>
  );
}

/** The block beneath is not pressed. */
const keepPress = (press: PointerEvent) => press.stopPropagation();
