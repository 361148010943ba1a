import type { AccountsDocument } from '../../shared/accounts/accounts-document.ts';
import type { CaptionProgress } from '../../shared/captions/caption-progress.ts';
import type { SpeechModelStates } from '../../shared/captions/speech-models.ts';
import type { ClipsDocument } from '../../shared/clips/clips-document.ts';
import type { LiveStatusSnapshot } from '../../shared/live/live-status.ts';
import type { TwitchConnectionStatus } from '../../shared/live/twitch-connection.ts';
import type { QueueDocument } from '../../shared/queue/queue-document.ts';
import type { EncoderStatus } from '../../shared/render/encoder-ranking.ts';
import type { SignInStatus } from '../../shared/sign-in/sign-in-status.ts';
import type { SyncStatus } from '../../shared/sync/sync-status.ts';
import type { ToolsStatus } from '../../shared/system/tools-status.ts';
import type { UpdateStatus } from '../../shared/system/update-status.ts';
import { event } from '../channel.ts';

/** What the main process tells the page. Most go to every window; the comments name the others. */
export const events = {
  accountsChanged: event<AccountsDocument>()('accounts:changed', 'onAccountsChanged'),
  /** To the page that asked for the captions. */
  captionsProgress: event<CaptionProgress>()('captions:progress', 'onCaptionProgress'),
  clipsChanged: event<ClipsDocument>()('clips:changed', 'onClips'),
  encodersStatusChanged: event<EncoderStatus>()('encoders:statusChanged', 'onEncoderStatus'),
  highlightsCaptionsChanged: event<{ key: string; captions: unknown }>()('highlights:captionsChanged', 'onVodCaptions'),
  highlightsChanged: event<{ key: string; state: unknown }>()('highlights:changed', 'onVodHighlights'),
  /** To the main window: the key of the VOD to open. */
  highlightsOpenVod: event<string>()('highlights:openVod', 'onOpenVod'),
  highlightsPicturesChanged: event<{ key: string; pictures: unknown[]; missed?: unknown }>()(
    'highlights:picturesChanged',
    'onVodPictures',
  ),
  linksProgress: event<unknown>()('links:progress', 'onLinkProgress'),
  soundCorrectionsChanged: event<unknown>()('live:soundCorrectionsChanged', 'onSoundCorrections'),
  liveStatusChanged: event<LiveStatusSnapshot>()('live:statusChanged', 'onLiveStatus'),
  /** To the pages that asked for the copy; null while it waits for another one. */
  previewCopyProgress: event<{ mediaId: string; percent: number | null }>()(
    'media:previewCopyProgress',
    'onPreviewCopyProgress',
  ),
  /** To the main window. */
  openSettings: event()('menu:openSettings', 'onOpenSettings'),
  modelsChanged: event<SpeechModelStates>()('models:changed', 'onModels'),
  /** To the page that asked for the project, once its files are chosen. */
  projectReading: event()('project:reading', 'onNewProjectReading'),
  queueChanged: event<QueueDocument>()('queue:changed', 'onQueue'),
  signInChanged: event<SignInStatus>()('signin:changed', 'onSignIn'),
  syncChanged: event<SyncStatus>()('sync:changed', 'onSync'),
  /** What a sync changed on this computer. */
  syncSynced: event<{ accounts: boolean; templates: boolean; settings: boolean }>()('sync:synced', 'onSyncedChanges'),
  toolsChanged: event<ToolsStatus>()('tools:changed', 'onTools'),
  twitchStatusChanged: event<TwitchConnectionStatus>()('twitch:statusChanged', 'onTwitchStatus'),
  updatesChanged: event<UpdateStatus>()('updates:changed', 'onUpdate'),
  /** To the window that entered or left full screen. */
  fullScreenChanged: event<boolean>()('window:fullScreenChanged', 'onWindowFullScreen'),
};
