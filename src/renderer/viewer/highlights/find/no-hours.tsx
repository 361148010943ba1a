import { useState } from 'react';
import type { Translator } from '../../../../shared/words/translator.ts';
import { useT } from '../../../words/use-t.ts';
import { nextWeekStart } from '../figures/weekly-hours.ts';
import { highlightMessages } from '../highlight-messages.ts';

interface NoHoursProps {
  /** In ms; null: with the next week. */
  resetsAt: number | null;
  perWeek: number;
  /** There is a list all the same, if not a good one. */
  rough?: boolean;
}

/** Nothing more can be looked through this week. */
export function NoHours({ resetsAt, perWeek, rough = false }: NoHoursProps) {
  const t = useT();
  const [opened] = useState(Date.now);
  const reset = resetWords(resetsAt ?? nextWeekStart(opened), t);
  return (
    <div className="sv-inset sv-search-note" role="status">
      <b>{t(highlightMessages.noHoursLeft)}</b>
      <span className="sv-note">{t(highlightMessages.weeklyHours, { hours: perWeek, ...reset })}</span>
      {rough && <span>{t(highlightMessages.roughPicks)}</span>}
    </div>
  );
}

const resetWords = (at: number, { language }: Translator) => ({
  day: new Intl.DateTimeFormat(language, { weekday: 'long' }).format(at),
  time: new Intl.DateTimeFormat(language, { hour: 'numeric', minute: '2-digit' }).format(at),
});
