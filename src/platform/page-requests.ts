/*
 * Pauses the page's requests through the browser's `Fetch` domain and settles each in one of four
 * ways: abort a navigation, serve the document, redirect to the loopback server, or let it pass.
 * The listener stands before interception is switched on, as a paused request waits until somebody
 * answers it.
 */
import type { Session } from './chromium/protocol.ts';
import { GoneError } from './gone-error.ts';
import type { Loopback } from './loopback/server.ts';
import { sameDocument } from './same-document.ts';

interface PageDocument {
  readonly address: string;
  readonly html: () => Promise<string>;
  readonly policy: string;
}

/**
 * Answers what the page asks of its own origin, which exists nowhere else: the document from here, everything else
 * from the loopback server, without the page seeing that address. The page can't leave its document.
 */
export async function answerPageRequests(session: Session, document: PageDocument, loopback: Loopback) {
  const { origin } = new URL(document.address);
  const { frameTree } = await session.send('Page.getFrameTree');

  session.on('Fetch.requestPaused', ({ requestId, request, frameId, resourceType }) => {
    const answer = async () => {
      const address = new URL(request.url);
      // A frame inside the page also asks for a `Document`, but under another frame id.
      const isPage = resourceType === 'Document' && frameId === frameTree.frame.id;
      if (isPage && !sameDocument(request.url, document.address)) {
        // An aborted navigation leaves the present document standing.
        await session.send('Fetch.failRequest', { requestId, errorReason: 'Aborted' });
      } else if (isPage) {
        await session.send('Fetch.fulfillRequest', {
          requestId,
          responseCode: 200,
          responseHeaders: [
            { name: 'Content-Type', value: 'text/html; charset=utf-8' },
            { name: 'Content-Security-Policy', value: document.policy },
            { name: 'Cache-Control', value: 'no-store' },
          ],
          body: Buffer.from(await document.html()).toString('base64'),
        });
      } else if (address.origin === origin) {
        // The page goes on seeing its own origin: `/a.js?v=1` there is fetched from the loopback
        // address with the same path and query.
        await session.send('Fetch.continueRequest', {
          requestId,
          url: loopback.address(address.pathname + address.search),
        });
      } else {
        // Documents of other origins in inner frames, paused by the second pattern below.
        await session.send('Fetch.continueRequest', { requestId });
      }
    };
    answer().catch((error) => {
      // The request or its session ended before the answer did, as when a load is cancelled.
      const isDropped = error instanceof GoneError || String(error).includes('Invalid InterceptionId');
      if (!isDropped) console.warn('[shell] could not answer the page:', request.url, error);
    });
  });
  await session.send('Fetch.enable', {
    patterns: [{ urlPattern: `${origin}/*` }, { urlPattern: '*', resourceType: 'Document' }],
  });
}
