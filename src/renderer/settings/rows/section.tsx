import './rows.css';
import { type ReactNode, useContext } from 'react';
import type { Message } from '../../../shared/words/message.ts';
import { Icon } from '../../widgets/icon.tsx';
import { SettingsSearchContext, useOtherNames } from '../search/settings-search.ts';

interface SectionProps {
  id: string;
  icon: string;
  title: string;
  /** What the search knows the section by, besides its title. */
  also?: Message;
  children: ReactNode;
}

/** Some settings under one title. During a search it shows only while one of its rows does. */
export function Section({ id, icon, title, also, children }: SectionProps) {
  const { query, place } = useContext(SettingsSearchContext);
  const names = useOtherNames(also);
  return (
    <section aria-label={title} data-section={id} className="sv-section">
      <h3>
        <Icon name={icon} />
        {title}
      </h3>
      <div className="sv-card">
        <SettingsSearchContext value={{ query, place: [...place, title, names] }}>{children}</SettingsSearchContext>
      </div>
    </section>
  );
}
