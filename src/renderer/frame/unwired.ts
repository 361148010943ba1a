/** The marks of a control whose work is still to come. Only a release that lacks something shows them. */
export const unwired = (name?: string) => ({
  'data-unwired': '',
  title: name ? `${name} — not working yet` : 'Not working yet',
});
