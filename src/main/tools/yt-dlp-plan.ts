import { z } from 'zod';
import { type YtDlpFile, type YtDlpRelease, YtDlpVersion } from './yt-dlp-list.ts';

/** Which builds run: none stands for the one that came with the application. */
export const YtDlpStateSchema = z.object({
  version: z.literal(1),
  current: YtDlpVersion.nullable(),
  /** For links that the current one can't open. */
  previous: YtDlpVersion.nullable(),
});
export type YtDlpState = z.infer<typeof YtDlpStateSchema>;

export const EMPTY_YTDLP_STATE: YtDlpState = { version: 1, current: null, previous: null };

interface YtDlpPlan {
  readonly state: YtDlpState;
  readonly download?: YtDlpFile;
}

interface YtDlpBuilds {
  /** The version that came with the application. */
  readonly shipped: string | null;
  readonly isInstalled: (version: string) => boolean;
  /** The system and processor as the list names them. */
  readonly platform: string;
}

/** What to do about a list, or null. Versions are dates: they compare as text. */
export function planYtDlpUpdate(state: YtDlpState, release: YtDlpRelease, builds: YtDlpBuilds): YtDlpPlan | null {
  const { version, files } = release;
  const next = nextYtDlpState(state, version, builds.shipped);
  if (version === builds.shipped || builds.isInstalled(version)) {
    const changes = next.current !== state.current || next.previous !== state.previous;
    return changes ? { state: next } : null;
  }
  const download = files[builds.platform];
  if (download) return { state: next, download };
  // The list went back to a version that this system has no file of.
  return state.current !== null && version < state.current ? { state: EMPTY_YTDLP_STATE } : null;
}

function nextYtDlpState(state: YtDlpState, version: string, shipped: string | null): YtDlpState {
  if (version === state.current) return state;
  if (version === shipped) return EMPTY_YTDLP_STATE;
  const isNewer = state.current !== null && version > state.current;
  return { version: 1, current: version, previous: isNewer ? state.current : null };
}
