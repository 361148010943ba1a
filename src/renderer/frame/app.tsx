import './app.css';
import { useEffect, useState } from 'react';
import { I18nProvider } from 'react-aria-components';
import { typefacesInUse } from '../themes/theme-typefaces.ts';
import { ContextMenuHost } from '../widgets/context-menu.tsx';
import { IconSprite } from '../widgets/icon-sprite.tsx';
import { useLanguage } from '../words/language-store.ts';
import { screenHref, screenKey } from './routes/routes.ts';
import { Screens } from './screens.tsx';

/** Empty until the language and its letters are there, so that no word shows in others first. */
export function App() {
  const language = useLanguage();
  const [hasLetters, setHasLetters] = useState(false);
  useEffect(() => {
    typefacesInUse().then(() => setHasLetters(true));
  }, []);
  useMenuSettings();
  useOpenVod();
  return (
    <>
      <IconSprite />
      {language && hasLetters && (
        <I18nProvider locale={language}>
          <Screens />
          <ContextMenuHost />
        </I18nProvider>
      )}
    </>
  );
}

/** The system's menu presses the top bar's own link, so that the screen changes as it always does. */
function useMenuSettings() {
  useEffect(
    () =>
      strovia.onOpenSettings(() => {
        if (!document.querySelector(':modal')) document.querySelector<HTMLElement>('.top .sv-settings')?.click();
      }),
    [],
  );
}

/** A notice of the system leads to its VOD, also when it was pressed before the screens are there. */
function useOpenVod() {
  useEffect(
    () =>
      strovia.onOpenVod((vod) => {
        if (screenKey(location.hash) !== `viewer:${vod}`) location.hash = screenHref('viewer', { vod });
      }),
    [],
  );
}
