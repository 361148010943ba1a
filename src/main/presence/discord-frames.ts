/** The frames in which Discord's client talks to programs on the same computer. */
export const DISCORD_OPS = { handshake: 0, frame: 1, close: 2, ping: 3, pong: 4 } as const;

const HEADER_BYTES = 8;
const PAYLOAD_MAX = 2 ** 20;

interface DiscordFrame {
  readonly op: number;
  readonly payload: unknown;
}

/** The operation and the payload's length, both little-endian, then the payload as JSON. */
export function discordFrame(op: number, payload: unknown = null): Buffer {
  const text = Buffer.from(JSON.stringify(payload));
  const header = Buffer.alloc(HEADER_BYTES);
  header.writeUInt32LE(op, 0);
  header.writeUInt32LE(text.length, 4);
  return Buffer.concat([header, text]);
}

/** Cuts received bytes into frames. `rest` waits for more; after a `broken` frame nothing else can be read. */
export function readDiscordFrames(bytes: Buffer): { frames: DiscordFrame[]; rest: Buffer; broken: boolean } {
  const frames: DiscordFrame[] = [];
  let rest = bytes;
  while (rest.length >= HEADER_BYTES) {
    const end = HEADER_BYTES + rest.readUInt32LE(4);
    if (end > HEADER_BYTES + PAYLOAD_MAX) return { frames, rest: Buffer.alloc(0), broken: true };
    if (rest.length < end) break;
    try {
      frames.push({ op: rest.readUInt32LE(0), payload: JSON.parse(rest.toString('utf8', HEADER_BYTES, end)) });
    } catch {
      // Whatever isn't JSON says nothing to us.
    }
    rest = rest.subarray(end);
  }
  return { frames, rest, broken: false };
}
