import './sign-in.css';
import { LANGUAGE_MENU, LANGUAGE_NAMES } from '../../shared/words/language.ts';
import { GateScreen } from '../frame/gates/gate-screen.tsx';
import { chooseLanguage, useLanguage } from '../words/language-store.ts';

/** The first thing to settle: which language the two of you speak. */
export function SignIn() {
  const current = useLanguage();
  return (
    <GateScreen title="Strovia">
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
    </GateScreen>
  );
}
