// Loaded before the application, it gives it a disk that is as slow as that of a busy computer.
import files from 'node:fs/promises';
import { syncBuiltinESMExports } from 'node:module';
import { setTimeout as sleep } from 'node:timers/promises';

const { rename } = files;
files.rename = async (...paths) => {
  await sleep(300);
  return rename(...paths);
};
syncBuiltinESMExports();
