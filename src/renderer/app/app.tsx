import './app.css';
import { useEffect } from 'react';
import { I18nProvider } from 'react-aria-components';
import { screenHref, screenKey } from '../frame/routes/routes.ts';
import { ContextMenuHost } from '../widgets/context-menu.tsx';
import { IconSprite } from '../widgets/icon-sprite.tsx';
import { useLanguage } from '../words/language-store.ts';
import { Screens } from './screens.tsx';
import { TextMenu } from './text-menu/text-menu.tsx';

/** Empty until the language is known, so that no word shows in another one first. */
export function App() {
  const language = useLanguage();
  useMenuSettings();
  useOpenVod();
  return (
    <>
      <IconSprite />
      {language && (
        <I18nProvider locale={language}>
          <ContextMenuHost />
          <Screens />
          <TextMenu />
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
