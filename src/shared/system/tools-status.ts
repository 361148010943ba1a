import type { FailureReason } from '../words/failure.ts';

/** The outside tools that the application fetches for itself, in the order in which they are needed. */
export const TOOL_NAMES = ['ffmpeg', 'streamlink', 'yt-dlp', 'whisper'] as const;
export type ToolName = (typeof TOOL_NAMES)[number];

export type ToolsStatus =
  | { readonly state: 'ready' }
  | {
      readonly state: 'downloading';
      /** Bytes of everything that was missing when this round of downloads began. */
      readonly done: number;
      readonly total: number;
      /** For the connection to come back. */
      readonly waiting: boolean;
      readonly missing: readonly ToolName[];
      /** Why the last try failed, when it wasn't the connection. */
      readonly problem?: FailureReason;
    };
