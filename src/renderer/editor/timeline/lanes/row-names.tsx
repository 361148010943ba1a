/*
 * Draws the column beside the lanes, with an icon, a name and a tooltip for each row. It takes the
 * same placed rows as the lanes and sets the same heights, so both stay level. A target of null or
 * undefined equals no row's id, and then no name is marked.
 */
import type { Translator } from '../../../../shared/words/translator.ts';
import { keyboard } from '../../../frame/keyboard.ts';
import { Icon } from '../../../widgets/icon.tsx';
import { useT } from '../../../words/use-t.ts';
import { editorMessages } from '../../words/editor-messages.ts';
import type { PlacedRow, Row, RowKind } from '../layout/rows.ts';
import { timelineMessages } from '../timeline-messages.ts';

/**
 * The Record type demands an entry for each RowKind, so a new kind does not compile without an
 * icon.
 */
const ICONS: Record<RowKind, string> = {
  caption: 'i-track-captions',
  visual: 'i-image',
  facecam: 'ph-webcam',
  video: 'i-track-video',
  audio: 'i-track-audio',
  'layer-audio': 'i-track-audio',
  music: 'i-music',
  sfx: 'i-track-audio',
};

/**
 * Layers count from 0 but are shown from 1: layer 0 reads as number 1, and so does a row without a
 * layer.
 */
function rowName({ kind, layer = 0 }: Row, t: Translator): string {
  switch (kind) {
    case 'caption':
      return t(editorMessages.captions);
    case 'visual':
      return t(timelineMessages.layerNumber, { count: layer + 1 });
    case 'layer-audio':
      return t(timelineMessages.layerAudio, { count: layer + 1 });
    case 'sfx':
      return t(timelineMessages.effects);
    // The kinds left over serve as keys of editorMessages themselves, so a new kind needs a
    // message of that very name or a case above.
    default:
      return t(editorMessages[kind]);
  }
}

/** The names beside the lanes; Ctrl and the wheel make a row taller or lower. */
export function RowNames({ rows, target }: { rows: readonly PlacedRow[]; target: string | null | undefined }) {
  const t = useT();
  return (
    <div className="sv-row-names">
      {rows.map((row) => {
        const name = rowName(row, t);
        const tip =
          row.kind === 'caption'
            ? t(timelineMessages.captionTrackHint)
            : t(timelineMessages.trackResizeHint, { track: name, keyboard });
        return (
          <div
            key={row.id}
            className={target === row.id ? 'sv-row-name sv-target' : 'sv-row-name'}
            data-row-name={row.id}
            data-kind={row.kind}
            style={{ height: row.height }}
            title={tip}
          >
            <Icon name={ICONS[row.kind]} />
            <span>{name}</span>
          </div>
        );
      })}
    </div>
  );
}
