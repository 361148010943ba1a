import './block.css';
import { memo, type ReactNode } from 'react';
import type { Item } from '../../../../shared/project/document.ts';
import type { Media } from '../../../../shared/project/media.ts';
import { clipEnd, type Playing } from '../../../../shared/project/time.ts';
import type { Translator } from '../../../../shared/words/translator.ts';
import { formatTime } from '../../../frame/display-formats.ts';
import type { CopyState } from '../../controller/copies/preview-copies.ts';
import { facecamMessages } from '../../facecams/facecam-messages.ts';
import { CopyTag } from '../../files/copy-tag.tsx';
import { MediaThumb } from '../../files/media-thumb.tsx';
import { editorMessages } from '../../words/editor-messages.ts';
import type { RowKind } from '../layout/rows.ts';
import { timelineMessages } from '../timeline-messages.ts';
import { camsLabel, camsTip, quoted } from './block-texts.ts';
import { Suggestion } from './suggestion.tsx';
import { Waveform } from './waveform.tsx';

/** A caption can be grabbed however short it is. */
const CAPTION_PX = 7;
/** A narrower block has no room for anything in it. */
const BARE_PX = 22;
const THUMB_PX = 46;
/** With less room, a name stands alone. */
const NOTE_PX = 100;

interface BlockProps {
  item: Item;
  /** Of the row that it is drawn on: the sound of a clip stands on another row than its picture. */
  kind: RowKind;
  media: Media | undefined;
  isMissing: boolean;
  /** The preview can't play the file as it is. */
  copy: CopyState | undefined;
  /** The look on show goes without the clip's facecams, so that none of them is a mere suggestion. */
  hidesFacecams: boolean;
  isSelected: boolean;
  /** It hangs on the pointer, so many pixels from its place. */
  isHeld: boolean;
  dx: number;
  dy: number;
  zoom: number;
  t: Translator;
}

/** An item on its row. Presses on it are the lanes' business, which know it by its id. */
export const Block = memo(function Block(props: BlockProps) {
  const { item, kind, isMissing, isSelected, isHeld, dx, dy, zoom } = props;
  // Whole pixels keep edges sharp, and neighbours without a gap.
  const left = Math.round(item.start * zoom);
  const width = Math.max(kind === 'caption' ? CAPTION_PX : 1, Math.round(clipEnd(item) * zoom) - left);
  const isSound = kind === 'audio' || kind === 'layer-audio';
  const states = [
    isSelected && 'on',
    isHeld && 'sv-held',
    isMissing && 'sv-missing',
    'muted' in item && item.muted && 'sv-muted',
    kind === 'layer-audio' && 'volume' in item && item.volume === 0 && 'sv-silent',
    'suggested' in item && item.suggested && 'sv-suggested',
  ];
  return (
    <div
      className={['sv-block', ...states.filter(Boolean)].join(' ')}
      data-item={item.id}
      data-trims={isSound ? undefined : ''}
      title={tipOf(props)}
      style={{ left, width, translate: isHeld ? `${dx}px ${dy}px` : undefined }}
    >
      {width >= BARE_PX && contentOf(props, width)}
    </div>
  );
});

function tipOf({ item, kind, media, hidesFacecams, t }: BlockProps): string | undefined {
  if (kind === 'audio') return undefined;
  if (kind === 'layer-audio')
    return 'volume' in item && item.volume === 0 ? t(timelineMessages.layerSilent) : undefined;
  if ('cams' in item) return hidesFacecams && item.suggested ? t(facecamMessages.notInThisFile) : camsTip(item, t);
  if ('mediaId' in item) return `${media?.name ?? ''} · ${formatTime(item.duration)}`;
  return 'text' in item ? item.text : t(timelineMessages.shapeDuration, { duration: formatTime(item.duration) });
}

function contentOf({ item, kind, media, isMissing, copy, hidesFacecams, t }: BlockProps, width: number): ReactNode {
  if (kind === 'caption') return null;
  const length = formatTime(item.duration);
  if ('cams' in item) {
    if (item.suggested && !hidesFacecams) return <Suggestion blockId={item.id} width={width} t={t} />;
    return <Words name={camsLabel(item, t)} room={width} />;
  }
  if (!('mediaId' in item)) {
    const isShape = !('text' in item);
    return (
      <>
        {isShape && 'color' in item && <i className="sv-shape-colour" style={{ background: item.color }} />}
        <Words name={isShape ? t(editorMessages.shape) : quoted(item.text)} note={length} room={width} />
      </>
    );
  }
  const hasPicture = kind === 'video' || kind === 'visual';
  const thumb = hasPicture && !isMissing ? media?.id : undefined;
  const speed = 'speed' in item && item.speed !== 1 ? ` · ${item.speed}×` : '';
  const isCopied = !isMissing && media && copy;
  const note = isCopied ? (
    <CopyTag kind={media.kind} copy={copy} />
  ) : (
    `${isMissing ? t(editorMessages.missingTag) : length}${speed}`
  );
  return (
    <>
      {thumb && <MediaThumb mediaId={thumb} style={{ width: Math.min(THUMB_PX, width - 2) }} />}
      {!hasPicture && <Waveform media={media} {...heard({ ...item, in: item.in ?? 0 })} width={width} />}
      {kind !== 'audio' && kind !== 'layer-audio' && (
        <Words name={media?.name} note={note} room={thumb ? width - THUMB_PX : width} />
      )}
    </>
  );
}

/** The room is in pixels. */
function Words({ name, note, room }: { name: string | undefined; note?: ReactNode; room: number }) {
  if (room < BARE_PX) return null;
  return (
    <span className="sv-words">
      <b>{name}</b>
      {room >= NOTE_PX && <small>{note}</small>}
    </span>
  );
}

const heard = (item: Playing) => ({ from: item.in, duration: item.duration * (item.speed ?? 1) });
