/**
 * Builds a small self-contained HTML page around the content it is given. Both arguments are
 * inserted unescaped, so plain text has to be escaped before it is passed in. The styles come
 * after `head` and win over equally specific rules there. The `!important` marks let `.main` beat
 * `a.button`, which is more specific and would otherwise keep its grey border and background.
 */
const STYLE = `
  body {
    min-height: 100vh; margin: 0; display: grid; place-items: center;
    background: #161616; color: #f9fbff; font: 15px/1.5 system-ui, sans-serif; color-scheme: dark;
  }
  main { width: min(24rem, 100vw - 4rem); padding: 2rem 0; text-align: center; }
  img { display: block; margin: 0 auto 1.25rem; border-radius: 14px; }
  h1 { margin: 0 0 0.5rem; font-size: 1.25rem; font-weight: 600; text-wrap: balance; }
  p { margin: 0 0 1.5rem; color: #c8c8c8; text-wrap: balance; }
  a.button, button {
    display: block; box-sizing: border-box; width: 100%; margin: 0 0 0.5rem; padding: 0.625rem 1rem;
    border: 1px solid #393939; border-radius: 8px; background: #222; color: inherit; font: inherit;
    text-align: center; text-decoration: none; cursor: pointer;
  }
  a.button:hover, button:hover { background: #2c2c2c; }
  .main { border-color: #2563eb !important; background: #2563eb !important; color: #fff !important; }
  .main:hover { background: #3b74ee !important; }
`;

/** A page of a few words for the user's own browser. `content` and `head` are HTML. */
export const browserPage = (content: string, head = '') => `<!doctype html>
<html>
<meta charset="utf-8">
<meta name="viewport" content="width=device-width">
<title>Strovia</title>
${head}
<style>${STYLE}</style>
<main>${content}</main>
</html>
`;
