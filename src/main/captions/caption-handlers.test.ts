import { expect, test, vi } from 'vitest';
import type { AppWindow } from '../../platform/app-window.ts';
import type { CaptionProgress } from '../../shared/captions/caption-progress.ts';
import { sampleProject } from '../../shared/project/samples.ts';
import { captionHandlers } from './caption-handlers.ts';
import type { Waiting } from './queue/hear-project.ts';

/**
 * Mock factories run before the imports, so the list they fill has to be hoisted with them.
 */
const asked = vi.hoisted((): Waiting[] => []);
vi.mock('./queue/request-captions.ts', () => ({
  foregroundCaptions: (_: unknown, waits: Waiting) => {
    asked.push(waits);
    // Never settling keeps both requests waiting, so "left" can still be found when it is left.
    return new Promise(() => {});
  },
}));

test('a page tells the captions that it asks for apart, and leaves those of a clip that it has left', () => {
  const sent: string[] = [];
  const send = (_: string, { id }: CaptionProgress & { id: string }) => sent.push(id);
  const window = { closed: false, send } as unknown as AppWindow;
  for (const id of ['left', 'shown']) captionHandlers.autoCaptions(sampleProject(), { id }, window);
  captionHandlers.leaveCaptions('left', window);
  for (const { onProgress } of asked) onProgress({ stage: 'audio', percent: 2, label: '' });
  expect([sent, asked.map(({ left }) => left.aborted)]).toEqual([
    ['left', 'shown'],
    [true, false],
  ]);
});
