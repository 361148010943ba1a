/*
 * Keeps a list of open boxes, each a modal dialog in a shadow root of its own. A question from the
 * main process adds one and reports its height; a button, Escape or a dismissal removes it, and
 * only the first two send an answer. While a box is open, key events go to the newest one instead
 * of the page's listeners.
 */
import type { MessageAnswer, MessageBox } from '../message-box.ts';
import type { ShellLink } from './link.ts';
import { messageStyle } from './message-style.ts';

interface OpenBox {
  readonly id: number;
  readonly height: number;
  press(key: KeyboardEvent): void;
  close(): void;
}

/** Draws the main process's questions over whatever the page shows. */
export function showMessages(link: ShellLink, background: string) {
  let open: readonly OpenBox[] = [];
  const close = (id: number) => {
    // An id that is no longer open changes nothing, so a late dismissal does no harm.
    open.find((box) => box.id === id)?.close();
    open = open.filter((box) => box.id !== id);
  };

  link.listen('@ask', ({ id, box, fills }) => {
    const answer = (given: MessageAnswer) => {
      close(id);
      link.request('@answered', [id, given]);
    };
    const opened = openBox(id, box, messageStyle(background, fills), answer);
    open = [...open, opened];
    link.request('@shown', [id, opened.height]);
  });
  link.listen('@dismiss', close);

  // The page beneath must not act on keys: registered before its own listeners, these keep every key from it.
  for (const type of ['keydown', 'keyup', 'keypress'] as const) {
    window.addEventListener(
      type,
      (event) => {
        // With several boxes open, the last one asked lies on top.
        const box = open.at(-1);
        if (!box) return;
        // This stops listeners, not the browser's own action: Tab and Enter still work in the
        // dialog.
        event.stopImmediatePropagation();
        if (type === 'keydown') box.press(event);
      },
      true,
    );
  }
}

function openBox(id: number, box: MessageBox, style: CSSStyleSheet, answer: (given: MessageAnswer) => void): OpenBox {
  const host = document.createElement('div');
  // The page's style rules don't reach inside, and `host.shadowRoot` is null for its scripts.
  const root = host.attachShadow({ mode: 'closed' });
  root.adoptedStyleSheets = [style];

  const checkbox = element('input', { type: 'checkbox' });
  // The answer names the button by its index in `box.buttons`, and reads the checkbox at that
  // moment.
  const choose = (button: number) => answer({ button, checked: checkbox.checked });
  const buttons = box.buttons.map((text, button) => {
    const isDefault = button === (box.defaultButton ?? 0);
    return element('button', {
      textContent: text,
      className: isDefault ? 'default' : '',
      autofocus: isDefault,
      onclick: () => choose(button),
    });
  });
  const label = element('label', {});
  label.append(checkbox, box.checkbox ?? '');
  const row = element('footer', {});
  row.append(...buttons);
  const dialog = element('dialog', { role: 'alertdialog', ariaLabel: box.message });
  dialog.append(
    element('h1', { textContent: box.message }),
    ...(box.detail ? [element('p', { textContent: box.detail })] : []),
    ...(box.checkbox ? [label] : []),
    row,
  );
  root.append(dialog);
  // Outside the body, which the page may draw anew as a whole.
  document.documentElement.append(host);
  dialog.showModal();

  return {
    id,
    height: Math.ceil(dialog.getBoundingClientRect().height) + outerHeight - innerHeight,
    press: (event) => {
      const step = { ArrowLeft: -1, ArrowRight: 1 }[event.key];
      // Past either end there is no button, and the focus stays. From the checkbox `indexOf` gives
      // -1, so ArrowRight reaches the first button.
      if (step) buttons[buttons.indexOf(root.activeElement as HTMLButtonElement) + step]?.focus();
      if (event.key !== 'Escape') return;
      // Otherwise the browser would close the dialog by itself, with no answer sent.
      event.preventDefault();
      if (box.cancelButton !== undefined) choose(box.cancelButton);
    },
    close: () => {
      dialog.close();
      host.remove();
    },
  };
}

const element = <Name extends keyof HTMLElementTagNameMap>(
  name: Name,
  values: Partial<HTMLElementTagNameMap[Name]>,
): HTMLElementTagNameMap[Name] => Object.assign(document.createElement(name), values);
