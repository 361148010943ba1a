/*
 * Swaps an AppImage for a newer one in two stages. `fetch` checks the signature over the feed's
 * hash and downloads into the updates folder in the user data; `install` hashes the file again and
 * moves its content to the application's path. The closure variable `fetched` joins them, so
 * `install` throws until a download has succeeded.
 */
import { createHash } from 'node:crypto';
import { chmodSync, constants, readFileSync, renameSync, rmSync, writeFileSync } from 'node:fs';
import { access, readdir, rm } from 'node:fs/promises';
import { dirname, join } from 'node:path';
import { isSignedBy } from '../core/signed-by.ts';
import { startAfterThisRun } from '../core/start-after-this-run.ts';
import { inUserData } from '../core/user-data.ts';
import { downloadChecked } from '../tools/download-checked.ts';
import { type FeedFile, readFeed } from './update-feed.ts';
import type { UpdatePackage } from './update-package.ts';

/** An AppImage is one file, which a newer one can replace. */
export function appImage(path: string, feed: string, publicKey: string): UpdatePackage {
  const folder = inUserData('updates');
  let fetched: { readonly path: string; readonly file: FeedFile } | null = null;

  return {
    look: () => readFeed(feed),
    fetch: async ({ version, files }, onProgress) => {
      const file = files.find(({ url }) => url.endsWith('.AppImage'));
      if (!file) throw new Error(`The feed has no AppImage of ${version}`);
      // Once the hash is known to be signed, comparing bytes with it is enough, both after the
      // download and in `install`.
      if (!isSignedBy(publicKey, file.sha512, file.signature)) throw new Error(`Nobody vouches for ${version}`);
      // A rename needs write permission on the directory, so an unwritable one fails here before
      // anything is downloaded.
      await access(dirname(path), constants.W_OK);
      const destination = join(folder, `${version}.AppImage`);
      const expected = { bytes: file.size, sha512: file.sha512.toString('hex') };
      await downloadChecked(`${feed}/${file.url}`, destination, expected, {
        onProgress: (received, total) => onProgress(received / total),
      });
      // Set only after the checked download, so a later fetch that fails there leaves the earlier
      // file installable.
      fetched = { path: destination, file };
      for (const name of await readdir(folder)) {
        if (name !== `${version}.AppImage`) await rm(join(folder, name), { force: true });
      }
    },
    install: () => {
      if (!fetched) throw new Error('No update has been fetched');
      // Whatever has happened to the file since it came, only what was signed gets into the place of the application.
      const content = readFileSync(fetched.path);
      const digest = createHash('sha512').update(content).digest();
      if (!digest.equals(fetched.file.sha512)) throw new Error('The fetched update has changed on disk');
      // Written beside the old file, so that the rename stays within one file system and replaces
      // it in a single step.
      const arriving = `${path}.new`;
      writeFileSync(arriving, content);
      chmodSync(arriving, 0o755);
      renameSync(arriving, path);
      rmSync(folder, { recursive: true, force: true });
    },
    restart: () => startAfterThisRun([path]),
  };
}
