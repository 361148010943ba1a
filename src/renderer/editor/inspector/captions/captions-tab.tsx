/*
 * Lays out the captions tab: buttons to add and generate, the language, where the captions came
 * from, progress, the last problem, then grouping and the list. The parts hand each other nothing
 * but whether there are captions; each reads its own slice of the editor's state and passes the
 * editor on to a command, whose result comes back through that state. While isBusy holds, adding,
 * generating and changing the language are disabled together.
 */
import './captions-tab.css';
import { defaultCaptionsLanguage } from '../../../../shared/captions/caption-languages.ts';
import { isFromVideo } from '../../../../shared/captions/captions-answer.ts';
import { useKeyHints } from '../../../frame/keymap.ts';
import { SpokenLanguageMenu } from '../../../frame/spoken-language-menu.tsx';
import { useSettings } from '../../../stores/settings-store.ts';
import { onFirstClick } from '../../../widgets/double-clicks.ts';
import { Icon } from '../../../widgets/icon.tsx';
import { commonMessages } from '../../../words/common-messages.ts';
import { GetHelp } from '../../../words/get-help.tsx';
import { useT } from '../../../words/use-t.ts';
import { changeLanguage, generateCaptions, generateInstead } from '../../captions/ask-for-captions.ts';
import { GenerationProgress } from '../../captions/generation-progress.tsx';
import { isBusy } from '../../captions/make-captions.ts';
import { makeCaptionsMessages } from '../../captions/make-captions-messages.ts';
import { perform } from '../../commands/perform.ts';
import { useEditor, useEditorState } from '../../controller/editor-context.ts';
import { editorMessages } from '../../words/editor-messages.ts';
import { CaptionGrouping } from './caption-grouping.tsx';
import { CaptionList } from './caption-list.tsx';
import { captionListMessages } from './caption-list-messages.ts';

/** Makes the captions, by ear or by hand, and lists them to be corrected. */
export function CaptionsTab() {
  const t = useT();
  // No project counts as no captions. The number picks the note in the header, the look of the
  // generate button and whether Source is drawn at all.
  const count = useEditorState(({ project }) => project?.captions.length ?? 0);
  return (
    <section className="sv-captions-tab" aria-label={t(captionListMessages.reviewCaptions)}>
      <header>
        <h4>{t(captionListMessages.reviewCaptions)}</h4>
        <p className="sv-note">
          {count > 0 ? t(captionListMessages.captionCount, { count }) : t(makeCaptionsMessages.generateEditHere)}
        </p>
      </header>
      <Actions hasCaptions={count > 0} />
      <Language />
      {count > 0 && <Source />}
      <GenerationProgress />
      <Problem />
      <CaptionGrouping />
      <CaptionList />
    </section>
  );
}

/**
 * One selector for every part that locks, so they lock and unlock on the same change.
 */
const useBusy = () => useEditorState(isBusy);

/**
 * The second button runs generateCaptions() in both cases; hasCaptions changes only its words and
 * its emphasis. Its aria-label is a message of its own, apart from the one drawn on the button.
 */
function Actions({ hasCaptions }: { hasCaptions: boolean }) {
  const t = useT();
  const editor = useEditor();
  const busy = useBusy();
  // useKeyHints() gives a function from a command's name to its keys; an empty hint draws no kbd.
  const hint = useKeyHints()('addCaption');
  const add = t(captionListMessages.addCaption);
  return (
    <div className="sv-caption-actions">
      <button
        type="button"
        className="btn sv-small"
        disabled={busy}
        onClick={onFirstClick(() => perform(editor, 'addCaption'))}
      >
        <Icon name="i-plus" />
        {add}
        {hint && <kbd>{hint}</kbd>}
      </button>
      <button
        type="button"
        className={hasCaptions ? 'btn sv-small' : 'btn sv-small sv-main'}
        aria-label={t(hasCaptions ? makeCaptionsMessages.resetCaptions : makeCaptionsMessages.generateCaptions)}
        disabled={busy}
        onClick={() => generateCaptions(editor)}
      >
        <Icon name="i-track-captions" />
        {t(hasCaptions ? editorMessages.reset : makeCaptionsMessages.generate)}
      </button>
    </div>
  );
}

function Language() {
  const t = useT();
  const editor = useEditor();
  const [settings] = useSettings();
  // The project's own language wins. Without one, the menu shows a default worked out from the
  // language in the settings, or null while there is none, and the language of the interface.
  // Showing that default writes nothing to the project: only a choice in the menu calls
  // changeLanguage().
  const own = useEditorState(({ project }) => project?.captionsLanguage);
  return (
    <div className="sv-captions-language">
      <span>{t(commonMessages.language)}</span>
      <SpokenLanguageMenu
        value={own ?? defaultCaptionsLanguage(settings?.captionsLanguage ?? null, t.language)}
        disabled={useBusy()}
        onChange={(language) => changeLanguage(editor, language)}
      />
    </div>
  );
}

/** Captions that came with the video can be made anew. */
function Source() {
  const t = useT();
  const editor = useEditor();
  const busy = useBusy();
  // Names what made the captions, or null when the project has no such note. Source draws nothing
  // unless isFromVideo() accepts it.
  const model = useEditorState(({ project }) => project?.captionsModel ?? null);
  if (!isFromVideo(model)) return null;
  // Only 'youtube-subtitles' gets the first note; every other model that isFromVideo() accepts
  // gets the second.
  const { fromSubtitles, fromYoutube } = makeCaptionsMessages;
  return (
    <div className="sv-captions-source">
      <span className="sv-note">{t(model === 'youtube-subtitles' ? fromSubtitles : fromYoutube)}</span>
      <button
        type="button"
        className="sv-chip"
        title={t(makeCaptionsMessages.generateInsteadHint)}
        disabled={busy}
        onClick={() => generateInstead(editor)}
      >
        {t(makeCaptionsMessages.generateInstead)}
      </button>
    </div>
  );
}

/** Why the last try gave no captions. */
function Problem() {
  const t = useT();
  const editor = useEditor();
  // Holds a text to show and whether the try failed. Without failed the text stands alone, with no
  // button to try again and no help.
  const error = useEditorState(({ captionsError }) => captionsError);
  if (!error) return null;
  if (!error.failed) return <p role="alert">{error.text}</p>;
  // Trying again is the same call as the generate button above, so it starts from the state as it
  // is now, not from what the failed try was given.
  return (
    <div role="alert" className="sv-captions-problem">
      <p className="sv-problem">{error.text}</p>
      <button type="button" className="btn sv-small" onClick={() => generateCaptions(editor)}>
        {t(commonMessages.tryAgain)}
      </button>
      <GetHelp />
    </div>
  );
}
