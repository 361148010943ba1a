import { expect, test, vi } from 'vitest';
import type { AppWindow } from '../../platform/app-window.ts';
import { sampleProject } from '../../shared/project/samples.ts';
import { registerIpcHandlers } from '../start/request-gate.ts';
import { projectHandlers } from './project-handlers.ts';

const trackUsageOnce = vi.hoisted(() => vi.fn());
vi.mock('../reports/track-usage.ts', () => ({ trackUsageOnce }));

test('a project that is refused for what it holds is reported like one that cannot be written', async () => {
  const answer = registerIpcHandlers(projectHandlers, { isSignedIn: () => true, signInRequired: () => '' });
  const broken = { ...sampleProject(), texts: [{ id: 'text' }] };
  await expect(answer({ window: {} as AppWindow, ownPage: true }, 'project:save', [broken])).rejects.toThrow();
  expect(trackUsageOnce).toHaveBeenCalledWith('project_save_failed unknown', 'project_save_failed', {
    reason: 'unknown',
  });
});
