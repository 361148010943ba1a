import { access, writeFile } from 'node:fs/promises';
import { folderProblem } from './render-files.ts';

const LOOK_EVERY_MS = 2000;

interface OutputWatch {
  /** The file was removed, with its folder or alone: FFmpeg does not notice, and goes on writing to nowhere. */
  gone: AbortSignal;
  /** Looks a last time: FFmpeg may have stumbled over it first. */
  stop: () => Promise<void>;
}

/** Begins a render's file, so that a folder that takes none says so at once, and looks that it stays. */
export async function watchOutput(path: string): Promise<OutputWatch> {
  await writeFile(path, '').catch((error) => {
    throw folderProblem(error);
  });
  const gone = new AbortController();
  const look = () =>
    access(path).catch((error) => {
      if (error.code === 'ENOENT') gone.abort(folderProblem(error));
    });
  const timer = setInterval(look, LOOK_EVERY_MS);
  const stop = () => {
    clearInterval(timer);
    return look();
  };
  return { gone: gone.signal, stop };
}
