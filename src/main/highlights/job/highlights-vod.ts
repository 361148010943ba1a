import type { HighlightsKey } from '../../../shared/links/vod-ids.ts';
import type { SpokenLanguage } from '../../../shared/project/spoken-languages.ts';
import type { VodSource } from '../decoding/vod-source.ts';

/** A VOD as its highlights need it. */
export interface HighlightsVod {
  readonly key: HighlightsKey;
  readonly seconds: number;
  readonly channel: string;
  readonly title: string;
  /** null: this computer can't fetch it. */
  readonly source: VodSource | null;
  /** The broadcast still goes on. */
  readonly growing: boolean;
  readonly language: SpokenLanguage | null;
}
