/**
 * The address under which the page loads something of a private scheme: `strovia-media://file/1` is
 * `/media/file/1` on the page's own origin, since the browser knows no private schemes. Every such address passes
 * through here where it meets an element, `fetch` or a player; other addresses come back as they are.
 */
export const pageAddress = (address: string): string => address.replace(/^strovia-(media|hls):\/\//, '/$1/');
