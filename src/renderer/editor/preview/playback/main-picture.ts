import type { Clip } from '../../../../shared/project/clip.ts';
import type { Project } from '../../../../shared/project/document.ts';
import { clipAt, isFootage, sortedClips } from '../../../../shared/project/queries.ts';
import { clipEnd, sourceAt } from '../../../../shared/project/time.ts';
import { mediaFileSrc } from '../../../frame/media-address.ts';
import type { EditorStore } from '../../controller/editor-store.ts';
import { elementRate } from './element-rate.ts';
import { type HandBack, handBack, handBackStill, startHandBack } from './hand-back.ts';
import { nextTime } from './lead.ts';
import type { NowShowing } from './now-showing.ts';
import { type Reel, reel } from './reel.ts';
import { joinKey } from './staging.ts';

/** A video this far from where playing begins is sought there first, in seconds. */
const START_SLACK = 0.25;
/** Well within a frame, so that every step of one shows. */
const STILL_SLACK = 0.005;

export interface MainPicture {
  readonly picture: Reel;
  /** A still picture of the main track can be shown. */
  stillIsDecoded(src: string): void;
  /** Where the playhead goes when so many seconds of the timeline have passed. */
  advance(step: number): number;
  start(): () => void;
}

/** Keeps the main picture's video with the playhead, or the playhead with the video. */
export function mainPicture(
  { now, subscribe }: Pick<EditorStore, 'now' | 'subscribe'>,
  showing: NowShowing,
): MainPicture {
  const picture = reel(restart, onFrame);
  const decoded = new Set<string>();
  /** What the video was last started for. */
  let started = '';
  let takeover: HandBack | undefined;
  /** The piece that the playhead followed last, and the one that it came into under a copy. */
  let followed: string | undefined;
  let handedTo: string | undefined;
  let coveredSoon: string | undefined;

  function restart() {
    started = '';
    follow();
  }

  function onFrame() {
    if (!now().playing) follow();
  }

  /** Brings the video to what the Editor shows. */
  function follow() {
    const { project, time, rate, playing } = now();
    if (!project) return;
    const { clip: shown, held, uncovered } = showing.now();
    if (held && uncovered) coverSoon(joinKey(held));
    if (!held) takeover = undefined;
    const clip = footage(project, shown, time);
    const isRunning = playing && clip !== undefined && clip === shown;
    if (!isRunning) picture.pause();
    if (clip) {
      const src = mediaFileSrc(clip.mediaId);
      picture.load(src);
      const wanted = [src, clip.id, clip.speed, clip.keepPitch, rate, isRunning, Boolean(held)].join();
      if (!isRunning) {
        picture.seek(sourceAt(clip, Math.max(time, clip.start)), STILL_SLACK);
        // It waits where playing will begin, however late its first frame comes.
        followed = clip.id;
      } else if (wanted !== started) run(clip, held ? undefined : sourceAt(clip, time));
      started = wanted;
    }
    if (!playing) takeBack(0);
  }

  function run(clip: Clip, at: number | undefined) {
    if (at !== undefined) picture.seek(at, START_SLACK);
    picture.play(elementRate(now().rate * clip.speed), clip.keepPitch);
  }

  /** The copy has to be drawn over the main picture before that may change its file: two frames are enough. */
  function coverSoon(key: string) {
    if (coveredSoon === key) return;
    coveredSoon = key;
    requestAnimationFrame(() =>
      requestAnimationFrame(() => {
        coveredSoon = undefined;
        showing.remember({ covered: key });
      }),
    );
  }

  /** Lets the main picture take its place back from the copy that stands in for it, as soon as it can. */
  function takeBack(step: number) {
    const { project, time, rate, playing } = now();
    const { held, uncovered } = showing.now();
    if (!project || !held || uncovered) return;
    const { b: clip } = held;
    const key = joinKey(held);
    const record = takeover?.key === key ? takeover : startHandBack(key, picture.took());
    const film = picture.element();
    let looked: ReturnType<typeof handBack>;
    if (!isFootage(project, clip)) looked = handBackStill(record, decoded.has(mediaFileSrc(clip.mediaId)), playing);
    else if (film) {
      const moment = { clip, time, step, rate, playing, film, took: picture.took() };
      looked = handBack(record, moment);
    } else return;
    takeover = looked.record;
    const { order } = looked;
    if (order === 'wait') picture.pause();
    else if (order && 'seek' in order) picture.seek(order.seek);
    else if (order) picture.play(order.rate);
    if (looked.isDone) showing.remember({ handedBack: key });
  }

  return {
    picture,
    stillIsDecoded: (src) => {
      decoded.add(src);
      if (!now().playing) takeBack(0);
    },
    advance: (step) => {
      const { project, time } = now();
      const staging = showing.now();
      const { clip, held } = staging;
      const film = project && clip && isFootage(project, clip) ? picture.element() : undefined;
      if (held) {
        handedTo = held.b.id;
        takeBack(step);
      }
      const lead = nextTime(staging, time, step, film, {
        isFirst: clip?.id !== followed,
        fromCopy: clip?.id === handedTo,
        intoGap: !project || !clip || !clipAt(project, clipEnd(clip)),
      });
      if (lead.isFollowing) [followed, handedTo] = [clip?.id, undefined];
      if (lead.isLost && clip) picture.seek(sourceAt(clip, time));
      return lead.time;
    },
    start: () => {
      const stops = [subscribe(follow), showing.subscribe(follow)];
      follow();
      return () => {
        for (const stop of stops) stop();
      };
    },
  };
}

/** The piece that the video is on. Over stills and gaps it waits for the next one, so that it shows at once. */
function footage(project: Project, shown: Clip | undefined, time: number): Clip | undefined {
  if (shown && isFootage(project, shown)) return shown;
  return sortedClips(project).find((clip) => clip.start > time && isFootage(project, clip));
}
