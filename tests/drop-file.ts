/*
 * Drops a file in the middle of the drop area by sending drag events over the browser's debugging
 * protocol, which can name a path on disk as a script in the page cannot.
 */
import type { Page } from 'playwright-core';
import { expect } from 'vitest';

/** Drops a file onto Home, as from a file manager. */
export async function dropFile(page: Page, path: string) {
  const { x, y, width, height } = (await page.locator('.drop').boundingBox()) ?? expect.fail('No place to drop it');
  const session = await page.context().newCDPSession(page);
  for (const type of ['dragEnter', 'dragOver', 'drop'] as const) {
    const data = { items: [], files: [path], dragOperationsMask: 1 };
    await session.send('Input.dispatchDragEvent', { type, x: x + width / 2, y: y + height / 2, data });
  }
}
