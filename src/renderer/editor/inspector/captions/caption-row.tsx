/*
 * Draws one row of the caption list: a button with its time, a box for its words and two arrows to
 * its neighbours. Typing changes only the row's own words until settle() hands them to a command,
 * which happens on blur, on a move to a neighbour and on Enter. There, a caption still marked as
 * new is finished or cancelled, while an older one is changed or gets its stored words back.
 * Selection, playing and the wish for focus come from the editor's state.
 */
import { type KeyboardEvent, memo, useEffect, useRef } from 'react';
import type { Caption } from '../../../../shared/project/caption.ts';
import { clipEnd } from '../../../../shared/project/time.ts';
import { formatTime } from '../../../frame/display-formats.ts';
import { useT } from '../../../words/use-t.ts';
import { cancelNewCaption, finishNewCaption, typeCaption } from '../../commands/captions.ts';
import type { Editor } from '../../controller/editor.ts';
import { useEditor, useEditorState } from '../../controller/editor-context.ts';
import { useTypedWords } from '../lettering/use-typed-words.ts';
import { captionListMessages } from './caption-list-messages.ts';

function show({ seek, select }: Editor, { id, start }: Caption) {
  seek(start);
  select(id);
}

interface CaptionRowProps {
  caption: Caption;
  /** Its place among all captions, from 1. */
  number: number;
  /** Where it stands in the list, in pixels. */
  top: number;
  /**
   * Undefined where no caption comes before; the up arrow is then disabled and moveTo() only
   * settles the words.
   */
  previous: Caption | undefined;
  next: Caption | undefined;
}

/** One caption, with its words to type and keys that lead to its neighbours. */
export const CaptionRow = memo(function CaptionRow({ caption, number, top, previous, next }: CaptionRowProps) {
  const t = useT();
  const editor = useEditor();
  const { id } = caption;
  const box = useRef<HTMLTextAreaElement>(null);
  const [typed, setTyped] = useTypedWords(caption.text);
  // With several items selected, only the last of them marks its row.
  const isSelected = useEditorState(({ selection }) => selection.at(-1) === id);
  // The end is left out, so where one caption ends at 4 s and the next starts there, only the
  // second is playing at 4 s.
  const isPlaying = useEditorState(({ time }) => caption.start <= time && time < clipEnd(caption));
  useFocusOnWish(id, box);

  // Both read the state at the moment of the call, since a command run earlier in the same event
  // may have changed it after this row was drawn.
  const isNew = () => editor.now().newCaptionId === id;
  const isAsDrawn = () => editor.now().project?.captions.find((other) => other.id === id)?.text === caption.text;

  // Trims the words and picks the command. Empty words cancel a new caption but restore an older
  // one, and unchanged words run nothing. Only finishNewCaption() is given playsOn.
  function settle(playsOn = false) {
    const words = typed.trim();
    // Finishing a caption takes the keyboard from its box, which comes here again before it is drawn anew.
    if (!isAsDrawn()) return;
    if (isNew()) {
      if (words) finishNewCaption(editor, id, words, playsOn);
      else cancelNewCaption(editor, id);
    } else if (!words) setTyped(caption.text);
    else if (words !== caption.text) typeCaption(editor, id, words);
  }

  function moveTo(neighbour: Caption | undefined) {
    settle();
    if (neighbour) show(editor, neighbour);
  }

  function onKeyDown(event: KeyboardEvent<HTMLTextAreaElement>) {
    const { key, altKey, shiftKey, currentTarget } = event;
    // Enter and the arrows belong to the input method while it composes a word.
    if (event.nativeEvent.isComposing) return;
    const row = currentTarget.closest('li');
    // The keyboard moves through the DOM, so a neighbour whose row is not drawn gets no focus.
    const type = (other: Element | null | undefined) => other?.querySelector('textarea')?.focus();
    if (key === 'Escape') {
      // On an older caption Escape takes two presses: the first puts the stored words back and
      // stays in the box, the next leaves it.
      if (isNew()) cancelNewCaption(editor, id);
      else if (typed !== caption.text) return setTyped(caption.text);
      currentTarget.blur();
    } else if (key === 'Enter' && !shiftKey && isNew()) {
      // Has to come before the blur, whose own settle() would not ask to play on.
      settle(true);
      currentTarget.blur();
    } else if ((key === 'Enter' && !shiftKey) || (altKey && key === 'ArrowDown')) {
      moveTo(next);
      const below = row?.nextElementSibling;
      if (below) type(below);
      // Nothing is left to type: keys are the Editor's again.
      else if (key === 'Enter') currentTarget.blur();
    } else if (altKey && key === 'ArrowUp') {
      moveTo(previous);
      type(row?.previousElementSibling);
    } else return;
    // Reached only by keys handled above. Shift+Enter returns earlier and so still breaks the
    // line.
    event.preventDefault();
  }

  const arrow = (sign: string, name: string, neighbour: Caption | undefined) => (
    <button type="button" aria-label={name} title={name} disabled={!neighbour} onClick={() => moveTo(neighbour)}>
      {sign}
    </button>
  );
  return (
    <li
      className={isSelected ? 'on' : undefined}
      data-caption={id}
      data-playing={isPlaying || undefined}
      style={{ top }}
    >
      <button type="button" className="sv-caption-time" onClick={() => show(editor, caption)}>
        <b>{number}</b>
        {formatTime(caption.start)}
      </button>
      <textarea
        ref={box}
        className="sv-field"
        rows={2}
        dir="auto"
        aria-label={t(captionListMessages.captionNumber, { number })}
        data-caption-editor
        value={typed}
        onChange={({ target }) => setTyped(target.value)}
        onFocus={() => show(editor, caption)}
        onKeyDown={onKeyDown}
        onBlur={() => settle()}
      />
      <span className="sv-caption-moves">
        {arrow('↑', t(captionListMessages.previousCaption), previous)}
        {arrow('↓', t(captionListMessages.nextCaption), next)}
      </span>
    </li>
  );
});

/** Takes the keyboard when somebody wishes this caption to be typed. */
function useFocusOnWish(id: string, box: { current: HTMLTextAreaElement | null }) {
  const { set } = useEditor();
  const wish = useEditorState(({ captionFocus }) => (captionFocus?.id === id ? captionFocus : null));
  // Clears the wish before taking the focus, so that it is granted once. Without a box the wish is
  // left standing. For "Hello" the range is 0 to 5 with selectAll, otherwise 5 to 5, which puts
  // the caret at the end.
  useEffect(() => {
    const { current } = box;
    if (!wish || !current) return;
    set({ captionFocus: null });
    current.focus({ preventScroll: true });
    current.setSelectionRange(wish.selectAll ? 0 : current.value.length, current.value.length);
    current.closest('li')?.scrollIntoView({ block: 'nearest' });
  }, [wish, set, box]);
}
