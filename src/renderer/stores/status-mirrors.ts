import type { SpeechModelStates } from '../../shared/captions/speech-models.ts';
import type { TwitchConnectionStatus } from '../../shared/live/twitch-connection.ts';
import type { EncoderStatus } from '../../shared/render/encoder-ranking.ts';
import type { SignInStatus } from '../../shared/sign-in/sign-in-status.ts';
import type { SyncStatus } from '../../shared/sync/sync-status.ts';
import type { ToolsStatus } from '../../shared/system/tools-status.ts';
import type { UpdateStatus } from '../../shared/system/update-status.ts';
import { mirror } from './mirror.ts';
import { useStore } from './store.ts';

/** How the main process's own work stands; each hook gives null until it is known. */

const tools = mirror<ToolsStatus>(
  (hear) => strovia.onTools(hear),
  () => strovia.toolsStatus(),
);
const nothing: Pick<typeof tools, 'current' | 'subscribe'> = { current: () => null, subscribe: () => () => {} };
/** Switched off it gives null and asks nobody, for the many places that rarely wait for a tool. */
export const useToolsStatus = (on = true) => useStore<ToolsStatus | null>(on ? tools : nothing);

const update = mirror<UpdateStatus>(
  (hear) => strovia.onUpdate(hear),
  () => strovia.updateStatus(),
);
export const useUpdateStatus = () => useStore(update);

const encoders = mirror<EncoderStatus>(
  (hear) => strovia.onEncoderStatus(hear),
  () => strovia.encoderStatus(),
);
export const useEncoderStatus = () => useStore(encoders);

const twitch = mirror<TwitchConnectionStatus>(
  (hear) => strovia.onTwitchStatus(hear),
  () => strovia.twitchStatus(),
);
export const useTwitchStatus = () => useStore(twitch);

const models = mirror<SpeechModelStates>(
  (hear) => strovia.onModels(hear),
  () => strovia.modelsStatus(),
);
export const useModelsStatus = () => useStore(models);

const sync = mirror<SyncStatus>(
  (hear) => strovia.onSync(hear),
  () => strovia.syncStatus(),
);
export const useSyncStatus = () => useStore(sync);

const signIn = mirror<SignInStatus>(
  (hear) => strovia.onSignIn(hear),
  () => strovia.signInStatus(),
);
export const useSignInStatus = () => useStore(signIn);
