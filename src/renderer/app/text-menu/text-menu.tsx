import { useEffect } from 'react';
import type { Message } from '../../../shared/words/message.ts';
import { shownKey } from '../../frame/keyboard.ts';
import { openContextMenu } from '../../widgets/context-menu.tsx';
import { menuPoint, type Point } from '../../widgets/menu-place.ts';
import { shortcutMessages } from '../../words/shortcut-messages.ts';
import { type PageTranslator, useT } from '../../words/use-t.ts';
import { selectedIn, selectedTextAt, type TextBox, textBoxAt } from './text-box.ts';
import { type TextMenuEntry, type TextTarget, textMenuEntries } from './text-menu-entries.ts';
import { textMenuMessages } from './text-menu-messages.ts';

/** Gives every text box, and text selected on a page, a menu to copy and paste with. Stands once in the page. */
export function TextMenu() {
  const t = useT();
  useEffect(() => {
    /** Only the latest of several presses opens its menu. */
    let latest = 0;
    const onMenu = async (event: MouseEvent) => {
      if (event.defaultPrevented) return;
      const box = textBoxAt(event.target);
      const at = menuPoint(event, box);
      const selected = box ? '' : selectedTextAt(at);
      if (!box && !selected) return;
      event.preventDefault();
      latest += 1;
      const mine = latest;
      const from = box ?? (event.target instanceof Element ? event.target : null);
      const canPaste = box !== null && (await strovia.clipboardText().catch(() => '')) !== '';
      if (mine === latest) open({ t, box, selected, at, from, canPaste });
    };
    document.addEventListener('contextmenu', onMenu);
    return () => document.removeEventListener('contextmenu', onMenu);
  }, [t]);
  return null;
}

const LABELS: Readonly<Record<TextMenuEntry['id'], Message>> = {
  cut: shortcutMessages.cut,
  copy: shortcutMessages.copy,
  paste: textMenuMessages.paste,
  selectAll: textMenuMessages.selectAll,
};

interface Opening {
  t: PageTranslator;
  /** None when the menu is about text of the page. */
  box: TextBox | null;
  selected: string;
  at: Point;
  from: Element | null;
  canPaste: boolean;
}

function open({ t, box, selected, at, from, canPaste }: Opening) {
  openContextMenu({
    at,
    from,
    items: textMenuEntries(targetOf(box), canPaste).map(({ id, key, enabled }) => ({
      id,
      label: t(LABELS[id]),
      keys: shownKey(key),
      enabled,
      groupStart: id === 'selectAll',
      run: () => (box ? runInBox(id, box) : strovia.copyText(selected)),
    })),
  });
}

const targetOf = (box: TextBox | null): TextTarget =>
  box
    ? {
        kind: 'box',
        hasSelection: box.selectionStart !== box.selectionEnd,
        isEditable: !box.readOnly,
        hasText: box.value !== '',
        isSecret: box.type === 'password',
      }
    : { kind: 'page' };

/** Changes reach the box as if they were typed, so that it can undo them. */
async function runInBox(id: TextMenuEntry['id'], box: TextBox) {
  if (id === 'selectAll') {
    box.focus();
    box.select();
  } else if (id === 'paste') {
    const text = await strovia.clipboardText();
    if (!text) return;
    box.focus();
    await strovia.insertText(text);
  } else {
    const text = selectedIn(box);
    if (!text) return;
    await strovia.copyText(text);
    if (id !== 'cut') return;
    box.focus();
    await strovia.deleteSelection();
  }
}
