/** A line of a playlist: '#EXTINF:2.000,live' is the tag "EXTINF" with the value "2.000,live". */
interface PlaylistLine {
  /** null: an address. */
  readonly tag: string | null;
  readonly value: string;
}

/** The lines that mean something. */
export function playlistLines(text: string): PlaylistLine[] {
  const lines = text.split('\n').map((line) => line.trim());
  if (lines[0] !== '#EXTM3U') throw new Error('this is no playlist');
  return lines.flatMap((line) => {
    const [, tag, value = ''] = /^#(EXT[^:]*):?(.*)$/.exec(line) ?? [];
    if (tag) return { tag, value };
    return line && !line.startsWith('#') ? { tag: null, value: line } : [];
  });
}

/** Reads 'URI="init.mp4",BYTERANGE=5'. */
export const attributesOf = (value: string): Partial<Record<string, string>> =>
  Object.fromEntries(
    [...value.matchAll(/([A-Z0-9-]+)=(?:"([^"]*)"|([^",]*))/g)].map(([, name, quoted, plain]) => [
      name,
      quoted ?? plain ?? '',
    ]),
  );

/** Where an entry leads; only what the web serves is fetched. */
export function entryAddress(entry: string, playlist: string): string {
  const { protocol, href } = new URL(entry, playlist);
  if (protocol !== 'https:' && protocol !== 'http:') throw new Error(`a playlist leads to ${protocol}`);
  return href;
}
