import { measuredScreen } from '../../../../shared/reports/screens.ts';
import { storeOf } from '../../../stores/store.ts';
import { parkVideo } from '../../player/park-video.ts';
import type { LiveStream } from '../stream/live-stream.ts';

/** The browser's small window that stays above all others. It allows one at a time. */
interface PictureWindows {
  requestWindow(size: { width: number; height: number }): Promise<Window>;
}
declare const documentPictureInPicture: PictureWindows;

const WIDTH = 640;

/** The stream that plays in a window of its own. */
export const inOwnWindow = storeOf<LiveStream | null>(null);
let shown: Window | null = null;

function copyLook(to: Document) {
  for (const sheet of document.querySelectorAll('style, link[rel="stylesheet"]')) to.head.append(sheet.cloneNode(true));
  for (const { name, value } of document.documentElement.attributes) to.documentElement.setAttribute(name, value);
  to.body.className = 'sv-own-window';
}

/** Has to follow a press at once: the browser opens no window otherwise. */
export function popOut(stream: LiveStream) {
  documentPictureInPicture
    .requestWindow({ width: WIDTH, height: Math.round((WIDTH * 9) / 16) })
    .then((opened) => show(stream, opened))
    .catch((error) => console.error('[viewer] no window for the stream', error));
}

function show(stream: LiveStream, opened: Window) {
  const { element } = stream.picture;
  const from = measuredScreen(location.hash);
  const since = performance.now();
  copyLook(opened.document);
  opened.document.body.append(element);
  shown = opened;
  inOwnWindow.emit(stream);
  opened.addEventListener('pagehide', () => {
    const ms = performance.now() - since;
    void strovia.reportStreamPopOut({ streamerId: stream.streamerId, ms, from });
    if (element.ownerDocument === opened.document) parkVideo(element);
    if (inOwnWindow.current() === stream) inOwnWindow.emit(null);
  });
}

export const bringBack = () => shown?.close();
