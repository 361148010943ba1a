import { expect, test } from 'vitest';
import { redactAddresses } from './redact-addresses.ts';

test.each([
  ['Unsupported URL: https://clips.example/a(b).mp4?token=secret', 'Unsupported URL: https://clips.example'],
  [
    'HTTPS://ana:secret@clips.example:8080?key=1 and http://b.example/',
    'HTTPS://clips.example:8080 and http://b.example',
  ],
  ['HTTP Error 404: Not Found', 'HTTP Error 404: Not Found'],
])('%s', (text, redacted) => {
  expect(redactAddresses(text)).toBe(redacted);
});
