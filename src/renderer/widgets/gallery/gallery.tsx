import '../../themes/sheet/sheet.css';
import './gallery.css';
import { createRoot } from 'react-dom/client';
import { appearanceAttributes, appearanceStyle } from '../../themes/appearance-attributes.ts';
import { BUILT_IN_THEMES, resolveTheme } from '../../themes/theme-look.ts';
import { Controls } from './controls.tsx';

const asked = new URLSearchParams(location.search);

/** Every control in every state, in all four themes (or in the one that `?theme=` names). */
function Gallery() {
  const themes = BUILT_IN_THEMES.filter((theme) => !asked.has('theme') || asked.get('theme') === theme);
  const accent = asked.get('accent');
  return (
    <main className="gallery">
      {themes.map((theme) => {
        const look = resolveTheme(theme, accent && `#${accent}`);
        return (
          <section key={theme} {...appearanceAttributes(look)} style={appearanceStyle(look)}>
            <h1>{theme}</h1>
            <Controls />
          </section>
        );
      })}
    </main>
  );
}

const root = document.getElementById('root');
if (root) createRoot(root).render(<Gallery />);
