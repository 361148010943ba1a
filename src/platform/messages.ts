import { readDisplays } from './chromium/displays.ts';
import type { MessageAnswer, MessageBox } from './message-box.ts';
import { emptyPage, openPage, type Page, type Workshop } from './open-page.ts';
import { setBounds } from './window-place.ts';

interface Asking {
  /** Takes the message back, as if it had been cancelled. */
  readonly signal?: AbortSignal | undefined;
  /** The message is all that the window holds: told with the height that the window needs. */
  readonly resize?: (height: number) => void;
  /** Gives up when the message isn't on the screen by then. */
  readonly limitMs?: number;
}

let lastId = 0;

/** Closing stands for the cancel button, or for the safest other one. */
const cancelled = ({ cancelButton, defaultButton }: MessageBox): MessageAnswer => ({
  button: cancelButton ?? defaultButton ?? 0,
  checked: false,
});

/** Asks over a page, over its reloads too. Answers nothing when the page doesn't get round to showing the message. */
export function messagesOver({ link, closed }: Page) {
  const open = new Map<number, { ask(): void; shown(height: number): void; answer(given: MessageAnswer): void }>();
  link.handle('@shown', (id, height) => open.get(id)?.shown(height));
  link.handle('@answered', (id, given) => open.get(id)?.answer(given));
  link.onOpen(() => {
    for (const message of open.values()) message.ask();
  });

  return (box: MessageBox, { signal, resize, limitMs }: Asking): Promise<MessageAnswer | undefined> =>
    new Promise((resolve) => {
      const id = ++lastId;
      const settle = (given?: MessageAnswer) => {
        clearTimeout(limit);
        open.delete(id);
        resolve(given);
      };
      const takeBack = (given?: MessageAnswer) => {
        link.tell('@dismiss', id);
        settle(given);
      };
      const limit = limitMs && setTimeout(takeBack, limitMs);
      signal?.addEventListener('abort', () => takeBack(cancelled(box)));
      closed.then(() => settle(cancelled(box)));

      const ask = () => link.tell('@ask', { id, box, fills: resize !== undefined });
      open.set(id, {
        ask,
        answer: settle,
        shown: (height) => {
          clearTimeout(limit);
          resize?.(height);
        },
      });
      ask();
    });
}

const OWN_BOUNDS = { x: 0, y: 0, width: 440, height: 200 };

/** Asks in a small window that holds nothing else. */
export async function askInOwnWindow(workshop: Workshop, box: MessageBox, signal?: AbortSignal) {
  const page = await openPage(workshop, {
    path: '/message',
    html: emptyPage(workshop.options),
    bounds: OWN_BOUNDS,
    answer: () => {},
  });
  const displays = await readDisplays(page.session);
  const area = displays.find(({ primary }) => primary)?.workArea ?? OWN_BOUNDS;
  const answer = messagesOver(page)(box, {
    signal,
    resize: (height) => {
      const { width } = OWN_BOUNDS;
      const x = Math.round(area.x + (area.width - width) / 2);
      const y = Math.round(area.y + (area.height - height) / 3);
      setBounds(page, { x, y, width, height }).catch(() => {});
    },
  });
  await page.load();
  const given = await answer;
  await page.destroy();
  return given ?? cancelled(box);
}
