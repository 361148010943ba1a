/*
 * Draws the sliders, choices and switches for the rules that group words into captions. It holds
 * no state: each control shows a value from rules and answers with a copy of the whole set in
 * which one field is replaced. Sliders pass on the final flag they are given, while the choice and
 * the switches are final at once.
 */
import type { CaptionRules } from '../../../../shared/project/caption-rules.ts';
import { useT } from '../../../words/use-t.ts';
import { makeCaptionsMessages } from '../../captions/make-captions-messages.ts';
import { ChoiceRow } from '../../controls/choice-row.tsx';
import { SliderRow } from '../../controls/slider-row.tsx';
import { SwitchRow } from '../../controls/switch-row.tsx';
import { secondsText } from './seconds-text.ts';

interface CustomRulesProps {
  rules: CaptionRules;
  /**
   * Gets the complete rules, not only the changed one, so the caller can store them as they come.
   */
  onChange: (rules: CaptionRules, final: boolean) => void;
}

/** Every rule by which heard words are put together. */
export function CustomRules({ rules, onChange }: CustomRulesProps) {
  const t = useT();
  // The rules set by a slider. lines is a number too, but has a row of its own with two choices.
  type Amount = 'words' | 'chars' | 'pause' | 'longest' | 'shortest';
  // The step also picks the text: below 1 the value is written as seconds, otherwise as a plain
  // count. With a step of 0.05 a pause of 0.5 reads "0.50 s"; with a step of 1 four words read
  // "4".
  const slider = (key: Amount, label: string, min: number, max: number, step: number) => (
    <SliderRow
      label={label}
      min={min}
      max={max}
      step={step}
      value={rules[key]}
      shown={step < 1 ? secondsText(t, rules[key]) : String(rules[key])}
      onChange={(value, final) => onChange({ ...rules, [key]: value }, final)}
    />
  );
  // The pause slider is drawn only while pauses is on. Switching it off replaces that one field,
  // so the length is kept for when it returns.
  return (
    <fieldset className="sv-caption-rules" aria-label={t(makeCaptionsMessages.customCaptionLength)}>
      {slider('words', t(makeCaptionsMessages.wordsPerCaption), 1, 10, 1)}
      {slider('chars', t(makeCaptionsMessages.charactersPerLine), 6, 40, 1)}
      <ChoiceRow
        name={t(makeCaptionsMessages.captionLines)}
        label={t(makeCaptionsMessages.lines)}
        options={([1, 2] as const).map((value) => ({ value, label: String(value) }))}
        value={rules.lines}
        onChange={(lines) => onChange({ ...rules, lines }, true)}
      />
      <SwitchRow
        label={t(makeCaptionsMessages.breakPunctuation)}
        isOn={rules.punctuation}
        onChange={(punctuation) => onChange({ ...rules, punctuation }, true)}
      />
      <SwitchRow
        label={t(makeCaptionsMessages.breakPauses)}
        isOn={rules.pauses}
        onChange={(pauses) => onChange({ ...rules, pauses }, true)}
      />
      {rules.pauses && slider('pause', t(makeCaptionsMessages.pauseLength), 0.1, 2, 0.05)}
      {slider('longest', t(makeCaptionsMessages.longestScreen), 0.5, 10, 0.1)}
      {slider('shortest', t(makeCaptionsMessages.shortestScreen), 0, 2, 0.05)}
    </fieldset>
  );
}
