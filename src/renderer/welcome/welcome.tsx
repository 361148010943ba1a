import './welcome.css';
import icon from '../../../resources/icon.svg';
import { LANGUAGE_MENU, LANGUAGE_NAMES } from '../../shared/words/language.ts';
import { useAppInfo } from '../frame/app-info.ts';
import { chooseLanguage, useLanguage } from '../words/language-store.ts';

/** The first thing to settle: which language the two of you speak. */
export function Welcome() {
  const current = useLanguage();
  const info = useAppInfo();
  if (!current || !info) return null;
  return (
    <main className="welcome">
      <img src={icon} alt="" />
      <h1>Strovia</h1>
      <p className="sv-note">{info.version}</p>
      <fieldset className="languages">
        {LANGUAGE_MENU.map((language) => (
          <label key={language} lang={language} className="sv-card">
            <input
              type="radio"
              name="language"
              checked={language === current}
              onChange={() => chooseLanguage(language)}
            />
            {LANGUAGE_NAMES[language]}
          </label>
        ))}
      </fieldset>
    </main>
  );
}
