import './captions.css';
import { useMemo, useState } from 'react';
import type { Caption } from '../../../../shared/project/caption.ts';
import { byStart } from '../../../../shared/project/order.ts';
import { useKeyHints } from '../../../frame/keymap.ts';
import { Icon } from '../../../widgets/icon.tsx';
import { SearchField } from '../../../widgets/search-field.tsx';
import { useT } from '../../../words/use-t.ts';
import { perform } from '../../commands/perform.ts';
import { useEditor, useEditorState } from '../../controller/editor-context.ts';
import { captionListMessages } from './caption-list-messages.ts';
import { CaptionRow } from './caption-row.tsx';

const NONE: readonly Caption[] = [];

/** All captions in the order in which they are read, to be found and corrected. */
export function CaptionList() {
  const t = useT();
  const captions = useEditorState(({ project }) => project?.captions ?? NONE);
  const ordered = useMemo(() => captions.toSorted(byStart), [captions]);
  const [query, setQuery] = useState('');
  const wanted = query.trim();

  // The caption that is to be typed must be in the list.
  const focus = useEditorState(({ captionFocus }) => captionFocus);
  if (focus && query !== '') setQuery('');

  const rows = ordered.map((caption, index) => ({ caption, index }));
  const shown = rows.filter(({ caption }) => caption.text.toLowerCase().includes(wanted.toLowerCase()));
  return (
    <section className="sv-caption-list" aria-label={t(captionListMessages.reviewCaptions)}>
      <header>
        <div>
          <h4>{t(captionListMessages.reviewCaptions)}</h4>
          <p className="sv-note">{t(captionListMessages.captionCount, { count: captions.length })}</p>
        </div>
        <AddCaption />
      </header>
      {captions.length > 0 && (
        <SearchField
          label={t(captionListMessages.searchCaptions)}
          placeholder={t(captionListMessages.findCaption)}
          value={query}
          onChange={setQuery}
        />
      )}
      {captions.length === 0 && (
        <div className="sv-nothing">
          <Icon name="i-track-captions" />
          <p>{t(captionListMessages.noCaptionsYet)}</p>
        </div>
      )}
      {captions.length > 0 && shown.length === 0 && (
        <p className="sv-note">{t(captionListMessages.noCaptionsMatch, { query: wanted })}</p>
      )}
      <ol>
        {shown.map(({ caption, index }) => (
          <CaptionRow
            key={caption.id}
            caption={caption}
            number={index + 1}
            previous={ordered[index - 1]}
            next={ordered[index + 1]}
          />
        ))}
      </ol>
    </section>
  );
}

function AddCaption() {
  const t = useT();
  const editor = useEditor();
  const hint = useKeyHints()('addCaption');
  const label = t(captionListMessages.addCaption);
  return (
    <button
      type="button"
      className="btn sv-small"
      aria-label={hint ? `${label} (${hint})` : label}
      onClick={() => perform(editor, 'addCaption')}
    >
      <Icon name="i-plus" />
      {label}
      {hint && <kbd>{hint}</kbd>}
    </button>
  );
}
