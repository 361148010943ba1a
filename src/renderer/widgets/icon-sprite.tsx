const files = import.meta.glob<string>('./icons/*.svg', { query: '?raw', import: 'default', eager: true });

/** Every drawing of the folder icons/ as a symbol with its file's name as its id. */
export const spriteMarkup = Object.entries(files)
  .map(([path, file]) => {
    const id = path.slice('./icons/'.length, -'.svg'.length);
    return file
      .replace(/<svg xmlns="[^"]*"/, `<symbol id="${id}"`)
      .replace('</svg>', '</symbol>')
      .replace(/>\s+</g, '><')
      .trim();
  })
  .join('');

/** Stands once in the page, before any icon is drawn. */
export const IconSprite = () => (
  <svg width="0" height="0" style={{ position: 'absolute' }} aria-hidden="true">
    {/* biome-ignore lint/security/noDangerouslySetInnerHtml: the drawings are files of this folder */}
    <defs dangerouslySetInnerHTML={{ __html: spriteMarkup }} />
  </svg>
);
