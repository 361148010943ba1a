/** The start of a text, without half a character at its end: nothing can draw or send one. */
export const cutText = (text: string, most: number) => text.slice(0, most).replace(/[\uD800-\uDBFF]$/, '');
