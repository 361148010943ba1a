/*
 * Draws a sheet of the icons in the sprite, each at several sizes with its id below. The ids are
 * read from the sprite's markup, so a new symbol appears without a list to extend.
 */
import '../themes/sheet/sheet.css';
import { createRoot } from 'react-dom/client';
import { Icon } from '../widgets/icon.tsx';
import { IconSprite, spriteMarkup } from '../widgets/icon-sprite.tsx';

/**
 * `<symbol id="i-x"` yields `i-x`. The id must be the first attribute, or the symbol is missing
 * from the sheet.
 */
const ids = [...spriteMarkup.matchAll(/<symbol id="([^"]+)"/g)].map((match) => match[1] ?? '');

/** The drawings at 16, 20 and 24 px and enlarged, to judge them by. */
const Sheet = () => (
  <main style={{ display: 'grid', gridTemplateColumns: 'repeat(10, 1fr)', gap: 18, padding: 24 }}>
    <IconSprite />
    {ids.map((id) => (
      <figure key={id} style={{ display: 'grid', justifyItems: 'center', gap: 8 }}>
        <span style={{ fontSize: 80, lineHeight: 0 }}>
          <Icon name={id} />
        </span>
        <span style={{ display: 'flex', alignItems: 'center', gap: 8 }}>
          {[16, 20, 24].map((size) => (
            <span key={size} style={{ fontSize: size, lineHeight: 0 }}>
              <Icon name={id} />
            </span>
          ))}
        </span>
        <figcaption className="sv-note">{id}</figcaption>
      </figure>
    ))}
  </main>
);

const root = document.getElementById('root');
if (root) createRoot(root).render(<Sheet />);
