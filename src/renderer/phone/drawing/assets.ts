import { useEffect, useState } from 'react';
import { loadIcons } from './icons.ts';
import { loadTypefaces } from './typefaces.ts';

let icons: Promise<void> | undefined;

/** The first phone to show loads the apps' drawings, for all that follow. */
function overlayAssets(words: string) {
  icons ??= loadIcons();
  return Promise.all([icons, loadTypefaces(words)]);
}

/** Whether all is there that a text needs to be drawn; what failed to load counts as there. */
export function useAssets(words: string): boolean {
  const [ready, setReady] = useState<string>();
  useEffect(() => {
    let gone = false;
    if (words) void overlayAssets(words).then(() => !gone && setReady(words));
    return () => {
      gone = true;
    };
  }, [words]);
  return words !== '' && ready === words;
}
