import { expect, test, vi } from 'vitest';
import type { AppWindow } from '../../platform/app-window.ts';
import type { CaptionProgress } from '../../shared/captions/caption-progress.ts';
import { sampleProject } from '../../shared/project/samples.ts';
import { captionHandlers } from './caption-handlers.ts';
import type { ProgressListener } from './queue/hear-project.ts';

const listeners = vi.hoisted((): ProgressListener[] => []);
vi.mock('./queue/request-captions.ts', () => ({
  foregroundCaptions: (_: unknown, listener: ProgressListener) => {
    listeners.push(listener);
    return new Promise(() => {});
  },
}));

test('a page follows the captions that it asked for last, not those of a clip that it has left', () => {
  const sent: string[] = [];
  const send = (_: string, { label }: CaptionProgress) => sent.push(label);
  const window = { closed: false, send } as unknown as AppWindow;
  for (const id of ['left', 'shown']) captionHandlers.autoCaptions(sampleProject({ id }), undefined, window);
  for (const [place, listener] of listeners.entries()) {
    listener({ stage: 'audio', percent: 2, label: place === 0 ? 'left' : 'shown' });
  }
  expect(sent).toEqual(['shown']);
});
