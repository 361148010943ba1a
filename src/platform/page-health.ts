import type { PageCrash } from './app-window.ts';
import type { Page } from './open-page.ts';

const PING_MS = 5_000;
/** A long piece of work is no hang yet. */
const MISSED_PINGS = 2;
/** It is told again every minute, for those who chose to wait. */
const PINGS_A_MINUTE = 12;

interface Health {
  readonly crashed: (crash: PageCrash) => void;
  readonly hanging: () => void;
  readonly answering: () => void;
}

/**
 * Notices a page that has crashed, and one that doesn't get round to answering while it can be seen. Answers whether
 * the page is in such a state.
 */
export function watchHealth({ id, browser, link, closed }: Page, isShown: () => boolean, tell: Health): () => boolean {
  let hasCrashed = false;
  let missed = 0;
  const isHanging = () => missed > MISSED_PINGS;
  const answered = () => {
    const wasHanging = isHanging();
    hasCrashed = false;
    missed = 0;
    if (wasHanging) tell.answering();
  };
  link.onOpen(answered);
  link.handle('@alive', answered);
  browser.on('Target.targetCrashed', ({ targetId, status, errorCode }) => {
    if (targetId !== id) return;
    hasCrashed = true;
    tell.crashed({ reason: status, exitCode: errorCode });
  });

  const pings = setInterval(() => {
    if (hasCrashed || !link.isOpen() || !isShown()) return;
    if (missed === 0) link.tell('@alive', undefined);
    missed += 1;
    if (missed % PINGS_A_MINUTE === MISSED_PINGS + 1) tell.hanging();
  }, PING_MS);
  pings.unref();
  closed.then(() => clearInterval(pings));
  return () => hasCrashed || isHanging();
}
