/*
 * Builds a page that shows the controls and widgets once for each chosen theme, below a section
 * for picking the look of the page itself. The address can narrow the themes and set an accent.
 * The bridge is imported ahead of the components, so that `window.strovia` exists before their
 * modules run. The watchers are started once, before the first render.
 */
import '../themes/sheet/sheet.css';
import './gallery.css';
import './bridge.ts';
import { useEffect, useState } from 'react';
import { createRoot } from 'react-dom/client';
import { BUILT_IN_THEMES } from '../../shared/settings/choices.ts';
import { AccentSwatches } from '../settings/accent-swatches.tsx';
import { ThemeCards } from '../settings/theme-cards.tsx';
import { applyAppearance } from '../themes/appearance.ts';
import { appearanceAttributes, appearanceStyle } from '../themes/appearance-attributes.ts';
import { resolveTheme } from '../themes/theme-look.ts';
import { watchChoices } from '../widgets/choice-motion.ts';
import { ContextMenuHost } from '../widgets/context-menu.tsx';
import { watchDoubleClicks } from '../widgets/double-clicks.ts';
import { watchDrags } from '../widgets/drag.ts';
import { IconSprite } from '../widgets/icon-sprite.tsx';
import { watchPopovers } from '../widgets/left-popovers.ts';
import { watchPresses } from '../widgets/press-motion.ts';
import { Controls } from './controls.tsx';
import { Widgets } from './widgets.tsx';

const asked = new URLSearchParams(location.search);
/**
 * The address holds the colour without its hash sign, which would start the fragment:
 * `?accent=f472b6` becomes `#f472b6`.
 */
const accent = asked.has('accent') ? `#${asked.get('accent')}` : null;

/** The page's own theme: menus and dialogs open outside the sections. */
const alone = BUILT_IN_THEMES.find((theme) => theme === asked.get('theme')) ?? 'studio';

/**
 * Changes the look of the page through an effect that runs at the start and after each pick. The
 * theme sections below don't follow, as they take their accent from the address.
 */
function Looks() {
  const [theme, setTheme] = useState(alone);
  const [shown, setShown] = useState(accent);
  useEffect(() => applyAppearance(resolveTheme(theme, shown)), [theme, shown]);
  return (
    <section className="looks">
      <AccentSwatches theme={theme} accent={shown} onChange={setShown} />
      <ThemeCards picked={theme} accent={shown} onPick={setTheme} />
    </section>
  );
}

/** Every control in every state, in all four themes (or in the one that `?theme=` names). */
function Gallery() {
  // A name that matches no theme leaves this list empty, while the page's own theme falls back to
  // `studio`.
  const themes = BUILT_IN_THEMES.filter((theme) => !asked.has('theme') || asked.get('theme') === theme);
  return (
    <main className="gallery">
      <IconSprite />
      <ContextMenuHost />
      <Looks />
      {themes.map((theme) => {
        const look = resolveTheme(theme, accent);
        return (
          <section key={theme} {...appearanceAttributes(look)} style={appearanceStyle(look)}>
            <h1>{theme}</h1>
            <Controls />
            <Widgets />
          </section>
        );
      })}
    </main>
  );
}

watchDoubleClicks();
watchPopovers();
watchDrags();
watchPresses();
watchChoices();

const root = document.getElementById('root');
if (root) createRoot(root).render(<Gallery />);
