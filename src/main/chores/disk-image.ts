import { runProgram } from '../../platform/desktop/run-program.ts';
import { runDetached } from '../core/start-after-this-run.ts';

const HDIUTIL = '/usr/bin/hdiutil';

/** For a minute: the image can't go as long as the copy in it runs. */
const EJECT = `for n in $(seq 30); do
  sleep 2
  [ -e "$1" ] || exit 0
  "$2" detach "$1" >/dev/null 2>&1 && exit 0
done
exit 1`;

/** Ejects the disk image that a bundle lies in, once this process has ended. */
export async function ejectDiskImage(bundle: string) {
  try {
    const device = deviceOf(bundle, await runProgram([HDIUTIL, 'info'], 5000));
    if (device) runDetached(['/bin/sh', '-c', EJECT, 'eject-dmg', device, HDIUTIL]);
  } catch (error) {
    console.warn("[move] couldn't find the .dmg to eject:", error);
  }
}

/** The device of the image that a path lies in, by what `hdiutil info` tells of all images. */
export function deviceOf(path: string, images: string): string | null {
  for (const image of images.split(/^=+$/m)) {
    const devices = image
      .split(/\r?\n/)
      .filter((line) => line.startsWith('/dev/'))
      .map((line) => line.split('\t').map((field) => field.trim()));
    const holds = (mount = '') => mount !== '' && mount !== '/' && (path === mount || path.startsWith(`${mount}/`));
    if (devices.some(([, , mount]) => holds(mount))) return devices[0]?.[0] ?? null;
  }
  return null;
}
