import { afterEach } from 'vitest';
import { seenNow } from './strovia.ts';

// What fails once in a thousand runs, or only on another machine, can't be looked at again.
afterEach(async ({ task }) => {
  if (task.result?.state === 'fail') console.log([task.name, ...(await seenNow())].join('\n'));
});
