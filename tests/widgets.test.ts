/*
 * Builds the gallery page once with Vite into a temporary folder, serves it to a single browser
 * page and drives the controls there with real input. The tests share that page, so they have to
 * run one after another; a fresh load before each one puts the controls back and empties the list
 * of reports. A test acts through roles and names, then checks the DOM, the focus and what heard()
 * returns. Some events, such as pastes and paired wheel turns, are dispatched inside the page
 * where timing or content must be exact.
 */
import { mkdtemp, rm } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import type { Browser, Page } from 'playwright-core';
import { build } from 'vite';
import { afterAll, beforeAll, beforeEach, describe, expect, test } from 'vitest';
import { openBrowser, PAGE_ORIGIN, servePage } from './browser.ts';

/** The shared controls, used with mouse and keyboard on their gallery page. */

const GALLERY = 'gallery/gallery.html';

let folder: string;
let browser: Browser;
let page: Page;

beforeAll(async () => {
  folder = await mkdtemp(join(tmpdir(), 'gallery-'));
  const input = join(import.meta.dirname, '../src/renderer', GALLERY);
  // Vite writes an HTML entry under its path relative to the root, which is why the same GALLERY
  // path serves as the input here and as the address in beforeEach.
  await build({
    logLevel: 'error',
    environments: { client: { build: { outDir: folder, sourcemap: false, rolldownOptions: { input } } } },
  });
  browser = await openBrowser();
  page = await browser.newPage({ viewport: { width: 900, height: 1000 } });
  await servePage(page, folder);
});
afterAll(async () => {
  // When the setup fails before the browser is open, this still runs, with nothing to close.
  await browser?.close();
  await rm(folder, { recursive: true });
});
beforeEach(async () => {
  // The emulated setting outlives a navigation, and the motion tests switch it to no-preference.
  // Setting it again keeps their choice from reaching the next test.
  await page.emulateMedia({ reducedMotion: 'reduce' });
  await page.goto(`${PAGE_ORIGIN}/${GALLERY}?theme=flat`);
  await page.getByRole('combobox', { name: 'Aspect' }).scrollIntoViewIfNeeded();
});

/** What the page's handlers were told. */
const heard = () => page.evaluate(() => (globalThis as unknown as { heard: string[] }).heard);
/**
 * Waits for each key before sending the next, so the page sees them in the order given.
 */
const press = async (...keys: string[]) => {
  for (const key of keys) await page.keyboard.press(key);
};

describe('dropdown', () => {
  const aspect = () => page.getByRole('combobox', { name: /^Aspect/ });
  const active = () => page.locator('.select-option.active').innerText();

  test('opens on the picked option, moves round its ends, and picks with Enter and Space', async () => {
    await aspect().focus();
    await press('Space');
    expect(await active()).toBe('1:1');
    // The options follow each other in a ring of 16:9, 9:16, 1:1. From 1:1, two steps up pass 9:16
    // and reach 16:9, and the step down below comes back to 9:16 for Enter to pick.
    await press('ArrowUp', 'ArrowUp');
    expect(await active()).toBe('16:9');
    await press('ArrowDown', 'Enter');
    expect(await heard()).toEqual(['aspect 9:16']);
    // The list is closed again, so the first ArrowDown only opens it on the picked 9:16. The
    // second moves to 1:1, and Space picks that.
    await press('ArrowDown', 'ArrowDown', 'Space');
    expect(await heard()).toEqual(['aspect 9:16', 'aspect 1:1']);
    expect(await aspect().getAttribute('aria-expanded')).toBe('false');
  });

  test('Escape, Tab and a press outside close it without a pick', async () => {
    // The ways out are functions, so that each runs only once the list is open in its own round.
    for (const leave of [() => press('Escape'), () => press('Tab'), () => page.mouse.click(5, 5)]) {
      await aspect().click();
      await page.getByRole('option', { name: '9:16' }).waitFor();
      await leave();
      // The old list must be gone before the next round clicks, or its options could be taken for
      // those of the new one.
      await page.getByRole('option', { name: '9:16' }).waitFor({ state: 'detached' });
    }
    expect(await heard()).toEqual([]);
  });

  test('a search narrows the list, types its spaces, and hands what it does not find to the last entry', async () => {
    const font = page.getByRole('combobox', { name: /^Font/ });
    await font.click();
    // Matching ignores case and looks inside words: "an" finds the start of Anton and the middle
    // of Bangers.
    await page.keyboard.type('an');
    expect(await page.getByRole('option').allInnerTexts()).toEqual(['Anton', 'Bangers']);
    // Makes the search "ano n ", which no font matches. The space in the middle is typed instead
    // of picking, and the report carries the text without the one at its end.
    await page.keyboard.type('o n ');
    await press('Enter');
    expect(await heard()).toEqual(['more "ano n"']);
    expect(await font.evaluate((element) => element === element.ownerDocument.activeElement)).toBe(true);
  });
});

describe('context menu', () => {
  const opener = () => page.getByRole('button', { name: 'Menu' });
  const lit = () => page.locator('.context-menu [data-active]').allInnerTexts();

  test('arrows, Home and End skip what is disabled, and Enter runs the lit row', async () => {
    await opener().click({ button: 'right' });
    const rows = [];
    // With nothing lit, ArrowDown takes the first enabled row, Copy. ArrowUp goes round to the
    // last, Delete, and ArrowDown comes round again. End and Home go to the same two rows.
    for (const key of ['ArrowDown', 'ArrowUp', 'ArrowDown', 'End', 'Home']) {
      await press(key);
      // A row's text can run over several lines, and only the first is compared. If no row is lit
      // this gives undefined, which fails the comparison below.
      rows.push((await lit())[0]?.split('\n')[0]);
    }
    expect(rows).toEqual(['Copy', 'Delete', 'Copy', 'Delete', 'Copy']);
    await press('Enter');
    expect(await heard()).toEqual(['menu Copy']);
    await page.locator('.context-menu').waitFor({ state: 'detached' });
  });

  test('any other key, a wheel turn or a press outside closes it; modifiers and videos that load do not', async () => {
    // A menu marked inert no longer counts as open, even while it is still in the document.
    const open = () => page.locator('.context-menu:not([inert])');
    for (const leave of [() => press('x'), () => page.mouse.wheel(0, 10), () => page.mouse.click(5, 5)]) {
      await opener().click();
      await press('Shift');
      // A video fires resize on itself once its size is known. Like that one, this event does not
      // bubble, so only a capturing listener further up hears it, and the menu has to tell it from
      // a resize of the window.
      await page.evaluate(() => document.body.dispatchEvent(new Event('resize')));
      expect(await open().count()).toBe(1);
      // The wheel turns wherever the pointer is, so the pointer first leaves the button for an
      // empty corner.
      await page.mouse.move(5, 5);
      await leave();
      await open().waitFor({ state: 'detached' });
    }
    expect(await heard()).toEqual([]);
  });
});

describe('dialog', () => {
  const dialog = () => page.getByRole('dialog');

  test('gives the focus to the marked field and back, and closes with Escape, its button and a press outside', async () => {
    // Without exact, the name would also match "Required dialog", as names are otherwise compared
    // by substring and without case.
    const opener = page.getByRole('button', { name: 'Dialog', exact: true });
    for (const leave of [
      () => press('Escape'),
      () => page.getByRole('button', { name: 'Close' }).click(),
      () => page.mouse.click(5, 5),
    ]) {
      await opener.click();
      expect(await page.evaluate(() => document.activeElement?.id)).toBe('name');
      expect(await page.locator(':root[data-dialog-open]').count()).toBe(1);
      await leave();
      await dialog().waitFor({ state: 'detached' });
      expect(await opener.evaluate((element) => element === document.activeElement)).toBe(true);
    }
    expect(await heard()).toEqual(['dialog closed', 'dialog closed', 'dialog closed']);
    expect(await page.locator(':root[data-dialog-open]').count()).toBe(0);
  });

  test('a list or a menu inside it takes Escape first, and its rows can be pressed', async () => {
    await page.getByRole('button', { name: 'Dialog', exact: true }).click();
    await page.getByRole('combobox', { name: /^Folder/ }).click();
    // This Escape may close only the list, and the next one only the menu. The dialog has to
    // outlast both.
    await press('Escape');
    await page.getByRole('button', { name: 'More' }).click();
    await press('Escape');
    expect(await dialog().isVisible()).toBe(true);
    await page.getByRole('button', { name: 'More' }).click();
    // Choosing a row must not count as a press outside the dialog, so the report is the menu's
    // alone, with no "dialog closed".
    await page.getByRole('menuitem', { name: 'Copy' }).click();
    expect(await heard()).toEqual(['menu Copy']);
  });

  test('passes over the second press of the double click that opened it, and takes the next one', async () => {
    const opener = page.getByRole('button', { name: 'Required dialog' });
    await opener.click();
    // Measures where the answer button appears, so that the opener can be laid under the very same
    // point. Clicking there then closes this first dialog, which gives the first report.
    const answer = await dialog().getByRole('button', { name: 'Render' }).boundingBox();
    const [x, y] = [(answer?.x ?? 0) + 20, (answer?.y ?? 0) + 10];
    await page.mouse.click(x, y);
    // With the point at x = 420, the opener's left edge goes to 410px, so the point falls inside
    // it. The first press of the double click then opens the dialog, and the second lands on
    // Render.
    await opener.evaluate((element, at) => Object.assign(element.style, { position: 'fixed', ...at }), {
      left: `${x - 10}px`,
      top: `${y - 10}px`,
    });
    await page.mouse.dblclick(x, y);
    // The one report is still that of the first dialog, so the second press did not answer the new
    // one. The separate click that follows does, and makes it two.
    expect([await dialog().isVisible(), await heard()]).toEqual([true, ['dialog closed']]);
    await page.mouse.click(x, y);
    expect(await heard()).toHaveLength(2);
  });

  test('a required one stays until its owner takes it away', async () => {
    await page.getByRole('button', { name: 'Required dialog' }).click();
    // One Escape would prove little: Chromium can close a native dialog on a repeated Escape even
    // when its cancel event is prevented.
    await press('Escape', 'Escape', 'Escape');
    await page.mouse.click(5, 5);
    expect(await dialog().isVisible()).toBe(true);
    expect(await page.getByRole('button', { name: 'Close' }).count()).toBe(0);
    expect(await heard()).toEqual([]);
  });
});

describe('slider', () => {
  test('the wheel moves it by its own units, and only in a run that began over it', async () => {
    const volume = page.getByRole('slider', { name: 'Volume' });
    await volume.hover();
    await page.mouse.wheel(0, -100);
    // The call that turns the wheel returns before the page has handled it, so the value is
    // polled.
    await expect.poll(() => volume.inputValue()).toBe('65');
    expect(await volume.evaluate((element) => element.style.getPropertyValue('--range-progress'))).toBe('65%');

    // A pause ends the run that began over the slider, so the next wheel event starts a new one.
    await page.waitForTimeout(300);
    // Both within one run, however slow the machine is.
    await volume.evaluate((slider) => {
      // The turn over the body begins the run, and the one over the slider belongs to it, so the
      // value stays at 65. Both are dispatched in one go, since a slow round trip between them
      // could split the run.
      for (const [over, deltaY] of [[document.body, 1] as const, [slider, -100] as const]) {
        over.dispatchEvent(new WheelEvent('wheel', { deltaY, bubbles: true, cancelable: true }));
      }
    });
    expect(await volume.inputValue()).toBe('65');
  });
});

describe('colour picker', () => {
  test('a drag passes many colours and settles one; typed and pasted colours settle at once', async () => {
    await page.getByRole('button', { name: 'Fill' }).click();
    const area = await page.locator('.sv-area').boundingBox();
    if (!area) throw new Error('no area');
    await page.mouse.move(area.x + 10, area.y + 10);
    await page.mouse.down();
    await page.mouse.move(area.x + 90, area.y + 60, { steps: 4 });
    await page.mouse.up();
    // heard() returns a copy, so splice empties only that copy. The page keeps its entries, and
    // the last check in this test skips them by told.length.
    const told = (await heard()).splice(0);
    expect(told.length).toBeGreaterThan(3);
    expect(told.slice(0, -1).every((colour) => colour.startsWith('passing'))).toBe(true);
    // The colour that settles is the last one passed, not one worked out anew on release.
    expect(told.at(-1)).toBe(told.at(-2)?.replace('passing', 'settled'));

    const box = page.getByRole('textbox', { name: 'Fill value' });
    // Five digits make no hex colour. The box is marked invalid and Enter settles nothing, so no
    // entry for it appears in the final list.
    await box.fill('#12345');
    expect(await box.getAttribute('aria-invalid')).toBe('true');
    await press('Enter');
    await box.fill('rgb(255, 0, 0)');
    await press('Enter');
    expect(await box.inputValue()).toBe('#FF0000');
    // The paste settles without Enter: hsl(120 100% 50%) is pure green and is reported as #00ff00.
    await box.evaluate((element) => {
      const clipboardData = new DataTransfer();
      clipboardData.setData('text/plain', 'hsl(120 100% 50%)');
      element.dispatchEvent(new ClipboardEvent('paste', { clipboardData, bubbles: true, cancelable: true }));
    });
    await page.getByRole('option').nth(5).click();
    expect((await heard()).slice(told.length)).toEqual(['settled #ff0000', 'settled #00ff00', 'settled #3b82f6']);
  });

  test('closes when Tab leads out of it, and by its own button', async () => {
    const fill = page.getByRole('button', { name: 'Fill' });
    const value = page.getByRole('textbox', { name: 'Fill value' });
    // The second click of a double click must not close what the first one opened, while the later
    // single click on the open picker does.
    await fill.dblclick();
    await value.focus();
    await press('Tab', 'Tab');
    await value.waitFor({ state: 'hidden' });
    await fill.click();
    await value.focus();
    await fill.click();
    await value.waitFor({ state: 'hidden' });
  });
});

describe('feedback', () => {
  test('takes pictures that are pasted, and keeps everything when it could not be sent', async () => {
    await page.getByRole('button', { name: 'Send feedback' }).click();
    const send = page.getByRole('dialog').getByRole('button', { name: 'Send', exact: true });
    // Spaces alone do not count as a message. They stay in the box, so it is the pictures that
    // make Send usable further down.
    await page.getByRole('textbox', { name: 'Send feedback' }).fill('   ');
    expect(await send.isDisabled()).toBe(true);
    await page.evaluate(async () => {
      const canvas = new OffscreenCanvas(400, 300);
      // Chromium refuses to turn an OffscreenCanvas into a blob until it has a rendering context.
      canvas.getContext('2d');
      const file = await canvas.convertToBlob();
      const clipboardData = new DataTransfer();
      for (let i = 0; i < 6; i++) clipboardData.items.add(new File([file], `${i}.png`, { type: 'image/png' }));
      document.body.dispatchEvent(new ClipboardEvent('paste', { clipboardData, bubbles: true, cancelable: true }));
    });
    const remove = page.getByRole('button', { name: /remove/i });
    // Six pictures are pasted and five are kept. At that limit the button for adding more is gone
    // too.
    await expect.poll(() => remove.count()).toBe(5);
    expect(await page.getByRole('button', { name: /^Add pictures/ }).count()).toBe(0);
    await send.click();
    expect(await page.getByRole('alert').innerText()).toContain('offline');
    expect(await remove.count()).toBe(5);
  });
});

describe('motion', () => {
  // Presses, looks and releases within one call in the page, so a short animation cannot end in
  // between. CSS transitions are left out, as a change of colour is not a dip.
  const moving = (name: string) =>
    page
      .getByRole('button', { name, exact: true })
      .first()
      .evaluate((element) => {
        element.dispatchEvent(new PointerEvent('pointerdown', { button: 0, bubbles: true }));
        const running = element.getAnimations().some((motion) => !(motion instanceof CSSTransition));
        dispatchEvent(new PointerEvent('pointerup'));
        return running;
      });

  test('buttons dip, what opens a menu does not, and nothing does when the system asks for less motion', async () => {
    expect(await moving('Render')).toBe(false);
    await page.emulateMedia({ reducedMotion: 'no-preference' });
    expect(await moving('Render')).toBe(true);
    expect(await moving('Menu')).toBe(false);
  });

  test('the highlight of a choice slides on from where it is, and leaves nothing behind', async () => {
    await page.emulateMedia({ reducedMotion: 'no-preference' });
    const row = page.locator('section:not(.looks) > .seg');
    await row.locator('> button').nth(3).click();
    // Clicks again without waiting for the first slide. There must still be just one moving copy
    // of the words, and once it is gone the second button, 1:1, is the one that is on.
    await row.locator('> button').nth(1).click();
    expect(await row.locator('.glide-words').count()).toBe(1);
    await row.locator('.glide-words').waitFor({ state: 'detached' });
    expect(await page.locator('[data-gliding]').count()).toBe(0);
    expect(await row.locator('.on').innerText()).toBe('1:1');
  });
});

describe('drag and drop', () => {
  // Leaves the mouse button down over the drop target, so the caller decides how the drag ends: by
  // letting go, or with Escape first.
  const drag = async (name: string, steps = 5) => {
    await page.getByRole('button', { name }).hover();
    await page.mouse.down();
    const target = await page.locator('.drop-here').boundingBox();
    if (target) await page.mouse.move(target.x + 10, target.y + 10, { steps });
  };

  test('a press of less than 4 px stays a click; a drag never counts as one', async () => {
    const button = page.getByRole('button', { name: 'welcome' });
    await button.hover();
    const box = await button.boundingBox();
    if (!box) throw new Error('nothing to press');
    await page.mouse.move(box.x + 10, box.y + 10);
    await page.mouse.down();
    // From 10 to 13 is 3 px, still a click. The second press starts at 13 and goes to 17, exactly
    // 4 px, which makes it a drag that lands nowhere and reports no click.
    await page.mouse.move(box.x + 13, box.y + 10);
    await page.mouse.up();
    expect(await heard()).toEqual(['clicked welcome']);
    await page.mouse.down();
    await page.mouse.move(box.x + 17, box.y + 10);
    await page.mouse.up();
    expect(await heard()).toEqual(['clicked welcome', 'welcome landed false']);
  });

  test('an item lands where it is accepted, and Escape brings it back', async () => {
    await drag('welcome');
    expect(await page.locator('.drag-copy').count()).toBe(1);
    await page.mouse.up();
    await drag('refused');
    await page.mouse.up();
    await drag('welcome');
    // Escape ends the drag while the button is still down, so letting go over the target
    // afterwards drops nothing, and the only report is "landed false".
    await press('Escape');
    await page.mouse.up();
    expect(await heard()).toEqual([
      'dropped welcome',
      'welcome landed true',
      'refused landed false',
      'welcome landed false',
    ]);
    expect(await page.locator('.drag-copy, [data-dragging]').count()).toBe(0);
  });
});
