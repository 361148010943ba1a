import type { Session } from './chromium/protocol.ts';

export interface BrowserAnswer {
  readonly status: number;
  readonly body: Buffer;
}

/**
 * Fetches an address as the page would, for sites that answer browsers alone. The page's content policy must allow it;
 * the user's cookies stay out of it. A longer answer fails.
 */
export async function requestInBrowser(session: Session, address: string, maxBytes: number): Promise<BrowserAnswer> {
  const { frameTree } = await session.send('Page.getFrameTree');
  const { resource } = await session.send('Network.loadNetworkResource', {
    frameId: frameTree.frame.id,
    url: address,
    options: { disableCache: true, includeCredentials: false },
  });
  const { stream, httpStatusCode: status = 0, netErrorName } = resource;
  if (!stream) {
    if (status) return { status, body: Buffer.alloc(0) };
    throw new Error(netErrorName ?? 'the browser got no answer');
  }
  try {
    const chunks: Buffer[] = [];
    let length = 0;
    for (let eof = false; !eof; ) {
      const read = await session.send('IO.read', { handle: stream });
      const chunk = Buffer.from(read.data, read.base64Encoded ? 'base64' : 'utf8');
      length += chunk.length;
      if (length > maxBytes) throw new Error(`an answer of more than ${maxBytes} bytes`);
      chunks.push(chunk);
      eof = read.eof;
    }
    return { status, body: Buffer.concat(chunks) };
  } finally {
    session.send('IO.close', { handle: stream }).catch(() => {});
  }
}
