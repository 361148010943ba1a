import { expect, test, vi } from 'vitest';
import { createStayAwake } from './stay-awake.ts';

const settled = () => new Promise(setImmediate);

function recorded() {
  const log: string[] = [];
  const start = vi.fn(async (kind: string) => {
    log.push(`+${kind}`);
    return async () => void log.push(`-${kind}`);
  });
  return { log, start, holdAwake: createStayAwake(start) };
}

test('the strongest need decides, and its block starts before the old one ends', async () => {
  const { log, holdAwake } = recorded();
  const stopRecording = holdAwake('recording');
  const stopRender = holdAwake('render');
  const stopOtherRender = holdAwake('render');
  await settled();
  expect(log.splice(0)).toEqual(['+prevent-display-sleep']);
  stopRender();
  stopRender();
  await settled();
  expect(log).toEqual([]);
  stopOtherRender();
  await settled();
  expect(log.splice(0)).toEqual(['+prevent-app-suspension', '-prevent-display-sleep']);
  stopRecording();
  await settled();
  expect(log).toEqual(['-prevent-app-suspension']);
});

test('a refused block leaves the old one in force', async () => {
  vi.spyOn(console, 'warn').mockImplementation(() => {});
  const { log, start, holdAwake } = recorded();
  const stopRecording = holdAwake('recording');
  await settled();
  start.mockRejectedValueOnce(new Error('no'));
  const stopRender = holdAwake('render');
  await settled();
  expect(log).toEqual(['+prevent-app-suspension']);
  stopRecording();
  stopRender();
  await settled();
  expect(log).toEqual(['+prevent-app-suspension', '-prevent-app-suspension']);
});
