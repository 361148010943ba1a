/**
 * Builds the style sheet of a message box from the computed style of the page's body. Three
 * colours, behind, text and accent, are set as variables, and the others are mixed from them. The
 * rules for a box that fills its window come last, so that they win over the equally specific ones
 * before them.
 */
const FILLS_WINDOW = `
  dialog { inset: 0; margin: 0; width: 440px; max-width: none; max-height: none; border: 0; border-radius: 0; }
  dialog::backdrop { background: var(--panel); }
`;

/** The box takes the page's own letters and colours, so that it suits whatever theme the page has. */
export function messageStyle(background: string, fills: boolean): CSSStyleSheet {
  const page = getComputedStyle(document.body);
  // A body without a colour of its own computes to `rgba(0, 0, 0, 0)`; the box would then have
  // nothing to mix with.
  const behind = /^rgba\(.*, 0\)$/.test(page.backgroundColor) ? background : page.backgroundColor;
  const sheet = new CSSStyleSheet();
  // The values are written into the text here, so a box that is already open keeps its colours
  // when the page changes its theme.
  sheet.replaceSync(`
    dialog {
      --behind: ${behind};
      --text: ${page.color};
      --accent: ${page.accentColor === 'auto' ? 'var(--text)' : page.accentColor};
      --panel: color-mix(in srgb, var(--behind), var(--text) 5%);
      box-sizing: border-box;
      width: min(440px, 100vw - 32px);
      padding: 24px;
      border: 1px solid color-mix(in srgb, var(--behind), var(--text) 16%);
      border-radius: 14px;
      background: var(--panel);
      color: var(--text);
      font: 14px/1.5 ${page.fontFamily};
      box-shadow: 0 24px 64px rgb(0 0 0 / 50%);
      outline: none;
      user-select: none;
    }
    dialog::backdrop { background: rgb(0 0 0 / 55%); }
    h1 { margin: 0; font-size: 16px; font-weight: 600; line-height: 1.4; overflow-wrap: anywhere; }
    p { margin: 8px 0 0; opacity: 0.72; white-space: pre-line; overflow-wrap: anywhere; user-select: text; }
    label { display: flex; gap: 8px; align-items: center; margin-top: 16px; }
    input { accent-color: var(--accent); margin: 0; }
    footer { display: flex; flex-wrap: wrap; gap: 8px; justify-content: flex-end; margin-top: 24px; }
    button {
      padding: 8px 16px;
      border: 0;
      border-radius: 8px;
      background: color-mix(in srgb, var(--panel), var(--text) 10%);
      color: inherit;
      font: inherit;
      font-weight: 500;
    }
    button:hover { background: color-mix(in srgb, var(--panel), var(--text) 17%); }
    button.default { background: var(--accent); color: var(--behind); }
    button.default:hover { background: color-mix(in srgb, var(--accent), var(--text) 15%); }
    button:focus-visible, input:focus-visible { outline: 2px solid var(--accent); outline-offset: 2px; }
    ${fills ? FILLS_WINDOW : ''}
  `);
  return sheet;
}
