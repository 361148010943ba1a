import './caption-list.css';
import { useMemo, useRef, useState } from 'react';
import type { Caption } from '../../../../shared/project/caption.ts';
import { byStart } from '../../../../shared/project/order.ts';
import { Icon } from '../../../widgets/icon.tsx';
import { useRowsInView } from '../../../widgets/rows-in-view.ts';
import { SearchField } from '../../../widgets/search-field.tsx';
import { holds } from '../../../words/fold.ts';
import { useT } from '../../../words/use-t.ts';
import { makeCaptionsMessages } from '../../captions/make-captions-messages.ts';
import { useEditorState } from '../../controller/editor-context.ts';
import { captionListMessages } from './caption-list-messages.ts';
import { CaptionRow } from './caption-row.tsx';

const ROW_PX = 54;

const NONE: readonly Caption[] = [];

/** All captions in the order in which they are read, to be found and corrected. Only those in view are drawn. */
export function CaptionList() {
  const t = useT();
  const captions = useEditorState(({ project }) => project?.captions ?? NONE);
  const isMaking = useEditorState(({ captionsProgress }) => captionsProgress !== null);
  const ordered = useMemo(() => captions.toSorted(byStart), [captions]);
  const [query, setQuery] = useState('');
  const wanted = query.trim();
  const list = useRef<HTMLOListElement>(null);
  const { from, to } = useRowsInView(list, ROW_PX);
  const [typedId, setTypedId] = useState<string>();

  // The caption that is to be typed must be in the list.
  const focus = useEditorState(({ captionFocus }) => captionFocus);
  if (focus && query !== '') setQuery('');

  const rows = ordered.map((caption, index) => ({ caption, index }));
  const shown = rows.filter(({ caption }) => holds(caption.text, wanted));
  // The keyboard stays where it is when the list is scrolled away from it, and can go on from there.
  const typedRow = shown.findIndex(({ caption }) => caption.id === typedId);
  const isDrawn = (id: string, row: number) =>
    (row >= from && row < to) || id === focus?.id || (typedRow >= 0 && Math.abs(row - typedRow) <= 1);
  return (
    <>
      {captions.length > 0 && (
        <SearchField
          label={t(captionListMessages.searchCaptions)}
          placeholder={t(captionListMessages.findCaption)}
          value={query}
          onChange={setQuery}
        />
      )}
      {captions.length === 0 && !isMaking && (
        <div className="sv-nothing">
          <Icon name="i-track-captions" />
          <p>{t(captionListMessages.noCaptionsYet)}</p>
          <p className="sv-note">{t(makeCaptionsMessages.noCaptionsHint)}</p>
        </div>
      )}
      {captions.length > 0 && shown.length === 0 && (
        <p className="sv-note">{t(captionListMessages.noCaptionsMatch, { query: wanted })}</p>
      )}
      <ol
        ref={list}
        className="sv-caption-list"
        style={{ height: shown.length * ROW_PX }}
        onFocus={({ target }) => setTypedId(target.closest('li')?.dataset.caption)}
      >
        {shown.map(
          ({ caption, index }, row) =>
            isDrawn(caption.id, row) && (
              <CaptionRow
                key={caption.id}
                caption={caption}
                number={index + 1}
                top={row * ROW_PX}
                previous={ordered[index - 1]}
                next={ordered[index + 1]}
              />
            ),
        )}
      </ol>
    </>
  );
}
