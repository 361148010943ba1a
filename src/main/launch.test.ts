import { expect, test } from 'vitest';
import { appLinkAction, refusal, TOOL_WATCHDOG_FLAG, watchdogArgs } from './launch.ts';

const afterLink = "Strovia doesn't start with arguments after a strovia:// link.";
const watchdog = "Strovia doesn't start with --strovia-tool-watchdog.";

test.each<[string[], string | null]>([
  [[], null],
  [['strovia://back'], null],
  [['strovia://back', '/harmless.mp4'], afterLink],
  [['STROVIA:anything', 'strovia://back'], afterLink],
  [[TOOL_WATCHDOG_FLAG, '/bin/whisper-server', '--port', '1'], null],
  [['--quiet', TOOL_WATCHDOG_FLAG, '/bin/whisper-server'], watchdog],
  [[TOOL_WATCHDOG_FLAG, '/bin/whisper-server', TOOL_WATCHDOG_FLAG], watchdog],
])('%j is answered with %j', (args, expected) => {
  expect(refusal(['node', '/app/main.js', ...args], [], true)).toBe(expected);
});

test('only the shipped form refuses to be debugged', () => {
  const argv = ['node', '/app/main.js'];
  expect(refusal(argv, ['--inspect-brk=0'], true)).toBe("Strovia doesn't start with --inspect-brk.");
  expect(refusal([...argv, '--remote-debugging-port=9'], [], true)).toMatch('--remote-debugging-port.');
  expect(refusal(argv, ['--inspect'], false)).toBeNull();
  expect(refusal(['node', ...watchdogArgs('/app/main.js', 'tool', ['-a'])], [], true)).toBeNull();
});

test.each([
  ['strovia://back', 'front'],
  ['STROVIA://Back/', 'front'],
  ['strovia://back/door', null],
  ['strovia://settings', null],
])('%s means %s', (link, action) => {
  expect(appLinkAction(link)).toBe(action);
});
