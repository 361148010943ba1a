/** What travels between the page and the main process, both ways, in the order sent. */
export interface PageRequest {
  readonly id: number;
  readonly channel: string;
  readonly args: readonly unknown[];
}
export interface PageAnswer {
  readonly id: number;
  readonly value?: unknown;
  readonly error?: string;
}
export interface PageEvent {
  readonly channel: string;
  readonly value?: unknown;
}

interface BytesPlace {
  readonly path: readonly string[];
  readonly length: number;
}

/**
 * A message without byte arrays is JSON text. One with them is binary: the length of its JSON (4 bytes), the JSON of
 * [message, places of the byte arrays], then the bytes themselves.
 */
export function encode(message: PageRequest | PageAnswer | PageEvent): string | Uint8Array {
  const places: BytesPlace[] = [];
  const parts: Uint8Array[] = [];
  findBytes(message, [], (path, bytes) => {
    places.push({ path, length: bytes.length });
    parts.push(bytes);
  });
  if (parts.length === 0) return JSON.stringify(message);

  const withoutBytes = function (this: Record<string, unknown>, key: string, value: unknown) {
    // A Buffer comes here as its own JSON: its holder still has the bytes.
    return this[key] instanceof Uint8Array ? null : value;
  };
  const head = new TextEncoder().encode(JSON.stringify([message, places], withoutBytes));
  const whole = new Uint8Array(parts.reduce((length, part) => length + part.length, 4 + head.length));
  new DataView(whole.buffer).setUint32(0, head.length);
  whole.set(head, 4);
  let at = 4 + head.length;
  for (const part of parts) {
    whole.set(part, at);
    at += part.length;
  }
  return whole;
}

export function decode(data: string | Uint8Array): unknown {
  if (typeof data === 'string') return JSON.parse(data);
  const headLength = new DataView(data.buffer, data.byteOffset).getUint32(0);
  const head = new TextDecoder().decode(data.subarray(4, 4 + headLength));
  const [message, places] = JSON.parse(head) as [unknown, BytesPlace[]];
  let at = 4 + headLength;
  for (const { path, length } of places) {
    const holder = path.slice(0, -1).reduce<unknown>(ownValue, message);
    const key = path.at(-1) ?? '';
    ownValue(holder, key);
    (holder as Record<string, unknown>)[key] = new Uint8Array(data.subarray(at, at + length));
    at += length;
  }
  return message;
}

/** The peer names the places of its byte arrays: none may lead to a prototype. */
function ownValue(holder: unknown, key: string): unknown {
  if (typeof holder !== 'object' || holder === null || !Object.hasOwn(holder, key)) {
    throw new Error('A message has bytes without a place');
  }
  return (holder as Record<string, unknown>)[key];
}

function findBytes(value: object, path: string[], found: (path: string[], bytes: Uint8Array) => void) {
  for (const key in value) {
    const inner = (value as Record<string, unknown>)[key];
    if (typeof inner !== 'object' || inner === null) continue;
    path.push(key);
    if (inner instanceof Uint8Array) found([...path], inner);
    else findBytes(inner, path, found);
    path.pop();
  }
}
