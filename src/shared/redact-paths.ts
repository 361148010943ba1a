/** A path has to go on to a further separator: "and/or" and "24/7" are none, nor is the path of a web address. */
const PATH = /(?<![\p{L}\p{N}_.:/\\#-])(?:[a-z]:[\\/]|\\\\|~?\/)[^\s"'`<>]*[\\/]/iu;

/** Hides everything from the first file path on: names of files and folders tell too much about their owner. */
export function redactPaths(text: string): string {
  const start = text.search(PATH);
  return start < 0 ? text : text.slice(0, start) + '*'.repeat(text.length - start);
}
