/*
 * Reports how a visit to a VOD goes: that it has started, that it failed, how its marks stand and
 * where the user went. The visit object is made once and decides what is worth telling; the hook
 * here calls it after renders and sends what it returns.
 */
import { useEffect, useState } from 'react';
import type { VodId } from '../../../shared/links/vod-ids.ts';
import type { VodVisitEvent } from '../../../shared/reports/vod-visit.ts';
import { newId } from '../../frame/new-id.ts';
import { useStore } from '../../stores/store.ts';
import type { VodMoments } from './moments/vod-moments.ts';
import type { VodPlayer } from './playback/vod-player.ts';
import { vodLeftTo } from './visit/vod-left-to.ts';
import { type VodVisit, vodVisit } from './visit/vod-visit.ts';

/**
 * Null means there is nothing new to tell. A report that fails is dropped, so it cannot disturb
 * the screen.
 */
const report = (vodId: VodId, event: VodVisitEvent | null) => {
  if (event) strovia.reportVod(vodId, event).catch(() => {});
};

/**
 * The initializer runs once per mount, so a later change of back has no effect.
 */
export const useVodVisit = (back: boolean): VodVisit =>
  useState(() => vodVisit({ id: newId(), openedAt: performance.now(), back }))[0];

interface Visited {
  readonly vodId: VodId;
  readonly player: VodPlayer;
  readonly vodMoments: VodMoments;
  readonly restored: number;
  readonly clipLength: number;
}

const visitNow = ({ player, vodMoments, restored, clipLength }: Visited) => {
  const batch = vodMoments.batch.current();
  const marks = vodMoments.moments.current().filter(({ clipId }) => !clipId);
  // With 4 marks, one being fetched and two waiting, saving is 3 and unsaved 1. Without a batch,
  // saving is 0.
  const saving = marks.filter(({ id }) => id === batch?.getting || batch?.waiting.includes(id)).length;
  return {
    saving,
    unsaved: marks.length - saving,
    restored,
    clipLength,
    failing: player.state.current().failure !== null,
  };
};

/** Tells how the visit goes, for as long as it goes on. */
export function useVisitReports(visit: VodVisit, visited: Visited) {
  const { vodId, player, vodMoments } = visited;
  const { hasShown, failure } = useStore(player.state);
  // The values are not used: subscribing makes a change redraw, which runs the last effect, and
  // that reads the stores afresh.
  useStore(vodMoments.moments);
  useStore(vodMoments.batch);
  useEffect(() => {
    if (hasShown) report(vodId, visit.started(performance.now()));
  }, [vodId, visit, hasShown]);
  useEffect(() => {
    if (failure) report(vodId, visit.failed(performance.now(), failure, !navigator.onLine));
  }, [vodId, visit, failure]);
  // Only what has changed is told.
  useEffect(() => report(vodId, visit.state(visitNow(visited))));
}

/** By now the address is that of the next screen. */
export const reportLeft = (visit: VodVisit, visited: Visited) =>
  report(visited.vodId, visit.state(visitNow(visited), vodLeftTo(location.hash, visited.vodId)));
