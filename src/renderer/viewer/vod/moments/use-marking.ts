import { useState } from 'react';
import { videoFrame } from '../../player/video-frame.ts';
import type { VodPlayer } from '../playback/vod-player.ts';
import type { MarkedBy, VodVisit } from '../visit/vod-visit.ts';
import { clipSpan, markBetween, type VodMark } from './vod-mark.ts';
import type { VodMoments } from './vod-moments.ts';

/** Wide enough to be remembered, and no wider. */
export const MOMENT_PICTURE_WIDTH = 128;

interface Marking {
  readonly player: VodPlayer;
  readonly vodMoments: VodMoments;
  readonly visit: VodVisit;
  /** How long a clip is to be whose start nobody marked. */
  readonly seconds: number;
  /** What a new mark is called, as far as its stretch says it. */
  readonly titleUnder: (mark: Pick<VodMark, 'start' | 'end'>) => string;
  readonly onMarked: () => void;
}

/** Makes marks at the playhead, and knows which moment is picked. */
export function useMarking({ player, vodMoments, visit, seconds, titleUnder, onMarked }: Marking) {
  const [selected, setSelected] = useState<number | null>(null);
  const [pendingStart, setPendingStart] = useState<number | null>(null);

  const addMark = (from: number, to: number, by: MarkedBy) => {
    const { duration } = player.state.current();
    if (duration <= 0) return;
    const { start, end } = markBetween(0, from, to, duration);
    const [frame, picture] = [videoFrame(player.video), videoFrame(player.video, MOMENT_PICTURE_WIDTH)];
    visit.marked(by);
    setSelected(vodMoments.add({ start, end, title: titleUnder({ start, end }), frame, picture }));
    onMarked();
  };
  return {
    selected,
    select: setSelected,
    pendingStart,
    dropStart: () => setPendingStart(null),
    addMark,
    markStart: () => {
      if (player.state.current().duration > 0) setPendingStart(player.playhead());
    },
    markEnd: () => {
      const now = player.playhead();
      addMark(pendingStart ?? now - seconds, now, 'hand');
      setPendingStart(null);
    },
    clipLast: () => {
      const { start, end } = clipSpan(player.playhead(), seconds, player.state.current().duration);
      addMark(start, end, 'clip');
    },
    remove: (id: number) => {
      vodMoments.remove(id);
      if (id === selected) setSelected(null);
    },
    /** Takes back what was begun last; null when there is nothing. */
    letGo: pendingStart !== null ? () => setPendingStart(null) : selected !== null ? () => setSelected(null) : null,
  };
}
