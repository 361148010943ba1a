import { afterEach, expect, test, vi } from 'vitest';
import { startHistory } from '../../../shared/edits/history.ts';
import { sampleClip, sampleFacecam, sampleOverlay, sampleProject } from '../../../shared/project/samples.ts';
import { DEFAULT_SETTINGS } from '../../../shared/project/settings.ts';
import { sampleCamLook, sampleTemplate } from '../../../shared/templates/samples.ts';
import { createEditor } from '../controller/editor.ts';
import { copy, paste } from './copying.ts';

afterEach(() => vi.unstubAllGlobals());

test('what is copied in the look of an account is pasted as the clip has it, and in the shape of its frame', () => {
  vi.stubGlobal('strovia', { clearClipboard: async () => {} });
  const look = { ...DEFAULT_SETTINGS, aspect: '1:1' as const, videoScale: 'fill' as const };
  const square = sampleTemplate({ id: 'square', look, withCam: sampleCamLook({ look, band: 50 }) });
  const group = { name: null, streamerIds: [], templateId: 'square', namePattern: '', fileNumber: 0 };
  const editor = createEditor('ana');
  const clip = sampleProject({
    video: [sampleClip({ zoom: 1.5 })],
    overlays: [sampleOverlay({ id: 'logo', w: 30, h: 17, duration: 2 })],
    facecams: [sampleFacecam({ id: 'cam' })],
  });
  const groups = ['one', 'two'].map((id) => ({ ...group, id }));
  editor.set({ base: startHistory(clip), templates: [square], groups, viewingId: 'square' });
  editor.select(['clip', 'logo', 'cam']);
  expect(editor.now().project?.facecams).toMatchObject([{ band: 50 }]);
  copy(editor);

  for (const viewingId of [null, 'square']) {
    editor.set({ viewingId, time: 20 });
    paste(editor);
    const { video, overlays, facecams } = editor.now().base?.present ?? clip;
    expect(video.at(-1)).toMatchObject({ zoom: 1.5 });
    expect(overlays.at(-1)).toMatchObject({ w: expect.closeTo(30), h: expect.closeTo(17) });
    expect(facecams.at(-1)).toMatchObject({ band: 35 });
    editor.undo();
  }
});
