import type { CaptionChoice, CaptionStyle } from '../../../../shared/highlights/caption-choice.ts';
import type { HighlightCaption } from '../../../../shared/highlights/highlight-caption.ts';

/** The caption of one highlight as its row and its panel show it. */
export interface CaptionHandle {
  readonly status: HighlightCaption['status'];
  /** The user's words, or the written ones. */
  readonly text: string;
  readonly isEdited: boolean;
  /** The take that shows, counted from 0, and how many there are. */
  readonly pick: number;
  readonly takes: number;
  /** The settings have changed since it was written. */
  readonly isRewriting: boolean;
  /** How it is to be written; null until the settings are read. */
  readonly choice: CaptionChoice | null;
  readonly onPick: (take: number) => void;
  readonly onEdit: (text: string) => void;
  readonly onStyle: (style: CaptionStyle) => void;
  readonly onCopied: () => void;
  readonly onAgain: () => void;
}

export const isBeingWritten = ({ status, isEdited }: CaptionHandle) =>
  !isEdited && (status === 'waiting' || status === 'writing');
