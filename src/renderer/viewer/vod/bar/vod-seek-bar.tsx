import './vod-seek-bar.css';
import { type CSSProperties, type PointerEvent, useEffect, useRef, useState } from 'react';
import { clamp } from '../../../../shared/clamp.ts';
import type { Highlight } from '../../../../shared/highlights/highlight.ts';
import { pageAddress } from '../../../../shared/page-address.ts';
import type { CommentMention } from '../../../../shared/vods/comment-mentions.ts';
import type { VodDetails } from '../../../../shared/vods/vod-details.ts';
import type { VodPreviews } from '../../../../shared/vods/vod-info.ts';
import { formatPosition } from '../../../frame/display-formats.ts';
import { type Store, useStore } from '../../../stores/store.ts';
import { useT } from '../../../words/use-t.ts';
import type { FollowedSearch } from '../../highlights/follow/followed-search.ts';
import type { VodMark } from '../moments/vod-mark.ts';
import type { FilmSource } from '../pictures/film-source.ts';
import { firstPictures, type PreviewPicture, picturesAround } from '../pictures/previews.ts';
import { barMessages } from './bar-messages.ts';
import { BumpsDrawing } from './bumps-lane.tsx';
import { FilmPictures, pictureShape } from './film-pictures.tsx';
import { type BarHighlights, HighlightTags } from './highlight-tags.tsx';
import { HighlightBox, HoverBox } from './hover-box.tsx';
import { MarkFrames } from './mark-frames.tsx';
import { clipsNear, commentsNear } from './near.ts';
import { SearchSweep, useIsSweeping } from './search-sweep.tsx';
import { useNewTags } from './use-new-tags.ts';
import { useSize } from './use-size.ts';

/** The slider's knob in pixels: everything along the bar lies where its middle can go. */
const KNOB = 2;
/** The playhead's time and the VOD's length never meet. */
const LENGTH_ROOM = 120;
const TIME_ROOM = 32;
const NONE: readonly never[] = [];

interface VodSeekBarProps {
  duration: number;
  time: Store<number>;
  /** The site's pictures, to be loaded before they are pointed at. */
  previews: VodPreviews | null;
  /** null: the VOD has no pictures yet. */
  film: FilmSource | null;
  pictureAt: (time: number) => PreviewPicture | null;
  details: VodDetails | null;
  comments: readonly CommentMention[] | null;
  /** Shows the hills over the strip. */
  lane: boolean;
  marks: readonly VodMark[];
  picked: number | null;
  pendingStart: number | null;
  search: FollowedSearch;
  /** null: there is no list yet. */
  highlights: BarHighlights | null;
  onMarkChange: (mark: VodMark) => void;
  onSeek: (time: number) => void;
  /** Many places in a row, while an edge is dragged. */
  onScrub: (time: number) => void;
}

/** The whole VOD as a strip of its pictures, to go anywhere in it. */
export function VodSeekBar(props: VodSeekBarProps) {
  const { duration, time, previews, film, details, lane, highlights, onSeek } = props;
  const bar = useRef<HTMLDivElement>(null);
  const [hover, setHover] = useState<{ x: number; width: number; time: number } | null>(null);
  /** Other than the lit one, which may be the row with the focus. */
  const [pointed, setPointed] = useState<Highlight | null>(null);
  const warm = useWarmPictures(previews);
  const comments = props.comments ?? NONE;
  const tags = highlights?.list.length ? highlights : null;
  // Highlights say more than the clips of viewers.
  const clips = (!tags && details?.clips) || NONE;
  const fresh = useNewTags(highlights?.list ?? NONE, useIsSweeping(props.search));
  const pointedAt = tags?.list.find((highlight) => highlight === pointed);

  const placeUnder = ({ clientX }: PointerEvent) => {
    const box = bar.current?.getBoundingClientRect();
    if (!box || duration <= 0) return null;
    const x = clientX - box.left;
    const share = clamp((x - KNOB / 2) / Math.max(1, box.width - KNOB), 0, 1);
    return { x, width: box.width, time: share * duration };
  };
  const timeUnder = (event: PointerEvent) => placeUnder(event)?.time ?? null;
  const point = (event: PointerEvent) => {
    const place = placeUnder(event);
    setHover(place);
    if (place) warm(place.time);
  };
  const pressLane = (event: PointerEvent) => {
    const at = event.button === 0 ? timeUnder(event) : null;
    if (at === null) return;
    onSeek(commentsNear(comments, duration, at).at ?? clipsNear(clips, duration, at)[0]?.start ?? at);
  };
  const share = (seconds: number) => `${(seconds / Math.max(1, duration)) * 100}%`;
  return (
    <div
      ref={bar}
      className="sv-vod-bar"
      style={{ '--slider-knob-size': `${KNOB}px` } as CSSProperties}
      onPointerMove={point}
      onPointerLeave={() => setHover(null)}
    >
      {lane && (
        <div className="sv-vod-lane" aria-hidden="true" onPointerDown={pressLane}>
          <BumpsDrawing duration={duration} heat={details?.heat ?? NONE} comments={comments} clips={clips} />
        </div>
      )}
      <div className="sv-vod-strip">
        <div className="sv-vod-along" aria-hidden="true">
          {film && duration > 0 && <FilmPictures from={0} to={duration} source={film} shape={pictureShape(previews)} />}
          {details?.chapters.slice(1).map(({ start }) => (
            <i key={start} className="sv-chapter-cut" style={{ left: share(start) }} />
          ))}
          {details?.muted.map(({ start, end }) => (
            <i key={start} className="sv-muted-part" style={{ left: share(start), width: share(end - start) }} />
          ))}
        </div>
        <SearchSweep search={props.search} />
        <Playhead time={time} duration={duration} onSeek={onSeek} />
        <MarkFrames
          marks={props.marks}
          picked={props.picked}
          duration={duration}
          pendingStart={props.pendingStart}
          timeUnder={timeUnder}
          onChange={props.onMarkChange}
          onScrub={props.onScrub}
          onSeek={onSeek}
        />
        {tags && <HighlightTags highlights={tags} duration={duration} fresh={fresh} onPoint={setPointed} />}
      </div>
      {hover && tags && pointedAt && <HighlightBox {...hover} highlight={pointedAt} highlights={tags} />}
      {hover && !pointedAt && (
        <HoverBox
          {...hover}
          duration={duration}
          pictureAt={film && props.pictureAt}
          details={details}
          comments={comments}
          clips={clips}
        />
      )}
    </div>
  );
}

/** What moves as the VOD plays, with the slider that is the bar for the keyboard and for whoever can't see it. */
function Playhead({ time, duration, onSeek }: Pick<VodSeekBarProps, 'time' | 'duration' | 'onSeek'>) {
  const t = useT();
  const now = useStore(time);
  const [measure, { width }] = useSize();
  const progress = duration > 0 ? clamp(now / duration, 0, 1) : 0;
  const [position, length] = [formatPosition(now), formatPosition(duration)];
  const pill = clamp(progress * width, TIME_ROOM, Math.max(TIME_ROOM, width - TIME_ROOM));
  return (
    <div ref={measure} className="sv-vod-playhead" style={{ '--progress': `${progress * 100}%` } as CSSProperties}>
      <i className="sv-watched" />
      <i className="sv-playhead-line" />
      <input
        type="range"
        min={0}
        max={Math.max(1, duration)}
        step={1}
        value={Math.min(now, duration)}
        aria-label={t(barMessages.seek)}
        aria-valuetext={`${position} / ${length}`}
        onChange={({ currentTarget }) => onSeek(Number(currentTarget.value))}
      />
      <i className="sv-playhead-knob" />
      <span className="sv-vod-time" style={{ left: pill }} aria-hidden="true">
        {position}
      </span>
      {!(width && progress * width > width - LENGTH_ROOM) && (
        <span className="sv-vod-time sv-vod-length" aria-hidden="true">
          {length}
        </span>
      )}
    </div>
  );
}

/** Loads the site's pictures before they are pointed at, each once. */
function useWarmPictures(previews: VodPreviews | null): (time: number) => void {
  const warmed = useRef(new Set<string>());
  const load = (urls: readonly string[]) => {
    for (const url of urls) {
      if (warmed.current.has(url)) continue;
      warmed.current.add(url);
      new Image().src = pageAddress(url);
    }
  };
  // biome-ignore lint/correctness/useExhaustiveDependencies: they are asked for once
  useEffect(() => load(firstPictures(previews)), [previews]);
  return (time) => previews && load(picturesAround(previews, time));
}
