import { useRef } from 'react';
import { setCaptionOffset } from '../../../../shared/edits/caption-offset.ts';
import { setCaptionLength, setCaptionRules } from '../../../../shared/edits/caption-track.ts';
import { CAPTION_LENGTHS, type CaptionLength } from '../../../../shared/project/caption-rules.ts';
import type { Project } from '../../../../shared/project/document.ts';
import type { Message } from '../../../../shared/words/message.ts';
import { newId } from '../../../frame/new-id.ts';
import { Icon } from '../../../widgets/icon.tsx';
import { useT } from '../../../words/use-t.ts';
import { makeCaptionsMessages } from '../../captions/make-captions-messages.ts';
import { useEditor, useProject } from '../../controller/editor-context.ts';
import { ChoiceRow } from '../../controls/choice-row.tsx';
import { controlMessages } from '../../controls/control-messages.ts';
import { SliderRow } from '../../controls/slider-row.tsx';
import { textPanelMessages } from '../lettering/text-panel-messages.ts';
import { CustomRules } from './custom-rules.tsx';
import { secondsText } from './seconds-text.ts';

const LENGTHS: Readonly<Record<CaptionLength, { label: Message; hint: Message }>> = {
  word: { label: makeCaptionsMessages.word, hint: makeCaptionsMessages.wordHint },
  short: { label: makeCaptionsMessages.short, hint: makeCaptionsMessages.shortHint },
  medium: { label: makeCaptionsMessages.medium, hint: makeCaptionsMessages.mediumHint },
  sentence: { label: makeCaptionsMessages.sentences, hint: makeCaptionsMessages.sentenceHint },
  custom: { label: textPanelMessages.custom, hint: makeCaptionsMessages.customHint },
};

/** How heard words are put together, and how early they show. */
export function CaptionGrouping() {
  const t = useT();
  const regroup = useRegroup();
  const { adjust } = useEditor();
  const { captionLength, captionRules, captionOffset } = useProject().settings;
  const sign = captionOffset > 0 ? '+' : captionOffset < 0 ? '−' : '';
  return (
    <details className="sv-caption-grouping">
      <summary>
        {t(makeCaptionsMessages.timingGrouping)}
        <Icon name="i-chevron" />
      </summary>
      <ChoiceRow
        name={t(makeCaptionsMessages.captionLength)}
        label={t(makeCaptionsMessages.length)}
        options={CAPTION_LENGTHS.map((value) => {
          const { label, hint } = LENGTHS[value];
          return { value, label: t(label), hint: t(hint) };
        })}
        value={captionLength}
        onChange={(length) => regroup((project, newId) => setCaptionLength(project, length, newId), true)}
      />
      {captionLength === 'custom' && (
        <CustomRules
          rules={captionRules}
          onChange={(rules, final) => regroup((project, newId) => setCaptionRules(project, rules, newId), final)}
        />
      )}
      <SliderRow
        label={t(controlMessages.timing)}
        name={t(makeCaptionsMessages.captionTiming)}
        title={t(makeCaptionsMessages.earlierLater)}
        min={-1}
        max={1}
        step={0.05}
        value={captionOffset}
        shown={sign + secondsText(t, Math.abs(captionOffset))}
        onChange={(offset, final) => adjust((project) => setCaptionOffset(project, offset), final)}
      />
    </details>
  );
}

/**
 * A slider that moves makes all captions anew each time. They get the same new ids until it is let go, and so keep
 * their places in every list that shows them.
 */
function useRegroup() {
  const { adjust } = useEditor();
  const ids = useRef<string[]>([]);
  return (change: (project: Project, newId: () => string) => Project, final: boolean) => {
    const given = ids.current;
    if (final) ids.current = [];
    adjust((project) => {
      let count = 0;
      return change(project, () => {
        const id = given[count] ?? newId();
        given[count++] = id;
        return id;
      });
    }, final);
  };
}
