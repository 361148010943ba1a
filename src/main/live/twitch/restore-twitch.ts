import { fileExists } from '../../core/file-exists.ts';
import { writeJsonFile } from '../../core/json-file.ts';
import { inUserData } from '../../core/user-data.ts';
import { readFollowsAhead } from './followed-channels.ts';
import { followSignIn } from './twitch-connection.ts';

/** Takes the connection that comes with the sign-in. Tokens that an older version kept on disk go. */
export async function restoreTwitchConnection() {
  try {
    const file = inUserData('twitch-auth.json');
    if (await fileExists(file)) await writeJsonFile(file, { version: 1 });
  } catch (error) {
    console.warn("[twitch] couldn't forget the tokens of an older version:", error);
  }
  readFollowsAhead();
  await followSignIn();
}
