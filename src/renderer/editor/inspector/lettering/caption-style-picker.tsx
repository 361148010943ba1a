import { type FormEvent, useState } from 'react';
import {
  BUILT_IN_CAPTION_LOOKS,
  builtInCaptionStyle,
  type CaptionStylesDocument,
  DEFAULT_CAPTION_LOOK,
  isDefaultCaptionLook,
} from '../../../../shared/looks/caption-look.ts';
import { Dropdown } from '../../../widgets/dropdown.tsx';
import { commonMessages } from '../../../words/common-messages.ts';
import { useT } from '../../../words/use-t.ts';
import { useEditor, useProject } from '../../controller/editor-context.ts';
import { editorMessages } from '../../words/editor-messages.ts';
import { showCaptionStyles, useCaptionStyles } from './caption-styles.ts';
import { builtInOf, DEFAULT_CAPTION_STYLE, styleEntries } from './style-entries.ts';
import { textPanelMessages } from './text-panel-messages.ts';

const LONGEST_NAME = 80;

/** Gives all captions a look, and keeps looks under a name for other projects. */
export function CaptionStylePicker() {
  const t = useT();
  const { onSettings, notifyFailed } = useEditor();
  const { settings } = useProject();
  const saved = useCaptionStyles()?.styles ?? [];
  const [pickedId, setPickedId] = useState<string | null>(null);
  const [naming, setNaming] = useState<'new' | 'rename' | null>(null);

  const picked = saved.find(({ id }) => id === pickedId);
  const usual = isDefaultCaptionLook(settings) ? DEFAULT_CAPTION_STYLE : builtInCaptionStyle(settings);

  function pick(entry: string) {
    setNaming(null);
    const style = saved.find(({ id }) => id === entry);
    setPickedId(style?.id ?? null);
    if (style) return onSettings(style.look);
    const builtIn = builtInOf(entry);
    if (entry !== usual) onSettings(builtIn ? BUILT_IN_CAPTION_LOOKS[builtIn] : DEFAULT_CAPTION_LOOK);
  }

  /** Answers all styles, or nothing when the change could not be kept. */
  async function keep(change: Promise<CaptionStylesDocument>) {
    try {
      const document = await change;
      showCaptionStyles(document);
      return document.styles;
    } catch (error) {
      notifyFailed(t(editorMessages.changesNotSaved), error);
      return undefined;
    }
  }

  async function name(typed: string) {
    const styles = await keep(
      naming === 'rename' && picked
        ? strovia.updateCaptionStyle(picked.id, { name: typed })
        : strovia.saveCaptionStyle(typed, settings),
    );
    if (!styles) return;
    // A new style comes first.
    if (naming === 'new') setPickedId(styles[0]?.id ?? null);
    setNaming(null);
  }

  async function remove(id: string) {
    if (!(await keep(strovia.deleteCaptionStyle(id)))) return;
    setPickedId(null);
    setNaming(null);
  }

  const action = (label: string, onClick: () => void, full?: string) => (
    <button type="button" className="sv-chip" aria-label={full} title={full} onClick={onClick}>
      {label}
    </button>
  );
  return (
    <div className="sv-control">
      <Dropdown
        label={t(textPanelMessages.captionStyle)}
        placeholder={t(textPanelMessages.custom)}
        options={styleEntries(t, saved)}
        value={picked?.id ?? usual}
        onChange={pick}
      />
      <div className="sv-style-actions">
        {action(t(picked ? textPanelMessages.newStyle : textPanelMessages.saveAsNewCaptionStyle), () =>
          setNaming('new'),
        )}
        {picked && (
          <>
            {action(t(textPanelMessages.updateStyle), () => keep(strovia.updateCaptionStyle(picked.id, { settings })))}
            {action(t(textPanelMessages.rename), () => setNaming('rename'))}
            {action(t(commonMessages.delete), () => remove(picked.id), t(textPanelMessages.deleteCaptionStyle))}
          </>
        )}
      </div>
      {(naming === 'new' || (naming === 'rename' && picked)) && (
        <NameForm
          key={naming}
          label={t(naming === 'new' ? textPanelMessages.newCaptionStyleName : textPanelMessages.captionStyleName)}
          first={naming === 'rename' ? (picked?.name ?? '') : ''}
          onName={name}
          onCancel={() => setNaming(null)}
        />
      )}
    </div>
  );
}

interface NameFormProps {
  label: string;
  first: string;
  /** Settles once the name is kept, or couldn't be. */
  onName: (name: string) => Promise<void>;
  onCancel: () => void;
}

function NameForm({ label, first, onName, onCancel }: NameFormProps) {
  const t = useT();
  const [typed, setTyped] = useState(first);
  const [isBusy, setIsBusy] = useState(false);
  const isBlank = typed.trim() === '';
  const submit = async (event: FormEvent) => {
    event.preventDefault();
    if (isBlank || isBusy) return;
    setIsBusy(true);
    await onName(typed);
    setIsBusy(false);
  };
  return (
    <form className="sv-name-form" onSubmit={submit}>
      <input
        className="sv-field"
        // biome-ignore lint/a11y/noAutofocus: it was asked for to be typed in
        autoFocus
        aria-label={label}
        placeholder={t(textPanelMessages.styleName)}
        maxLength={LONGEST_NAME}
        value={typed}
        onChange={({ target }) => setTyped(target.value)}
        onKeyDown={({ key }) => key === 'Escape' && onCancel()}
      />
      <button type="submit" className="btn sv-small" disabled={isBlank}>
        {t(commonMessages.save)}
      </button>
    </form>
  );
}
