/*
 * Answers requests about the highlights, captions and pictures of a VOD, mostly by passing them on
 * to one shared workshop. Those that open or start a job go through answerState, which needs both
 * a VOD and a session token and otherwise answers OFF. Caption requests only look up a job that
 * exists already, and without one they do nothing or answer null.
 */
import type { highlightRequests } from '../../bridge/channels/highlights.ts';
import type { HighlightsState } from '../../shared/highlights/highlights-state.ts';
import type { VodId } from '../../shared/links/vod-ids.ts';
import type { Handlers } from '../core/handlers.ts';
import { sessionToken } from '../sign-in/session.ts';
import { publicCaptions } from './captions/caption-records.ts';
import { askForCaption, setCaptionStyle, wantCaptions } from './captions/caption-wishes.ts';
import type { HighlightsVod } from './job/highlights-vod.ts';
import type { HighlightsJob } from './job/job.ts';
import { tellNotAClip } from './not-a-clip.ts';
import { tellOfState } from './notices/tell-of-state.ts';
import { findHighlights, openJob } from './running/open-job.ts';
import { stopHighlights } from './running/stop-job.ts';
import { stoppedVods } from './stopped-vods.ts';
import { pictureMaker, stripOf, wantPictures, watchPictures } from './viewer-pictures.ts';
import { keyOfVod, vodCapturePlaylist, vodForHighlights } from './vod-for-highlights.ts';
import { reportHighlight, workFor, workshop } from './workshop-here.ts';

const OFF = { phase: 'off' } as const;

/** Has the highlights of an opened VOD looked for or shown, in the name of whoever is signed in. */
async function answerState(vodId: VodId, show: (vod: HighlightsVod) => HighlightsState, asked = false) {
  await stoppedVods.load();
  const vod = await vodForHighlights(vodId);
  // Read after both awaits, so it is the session as it is now and not as it was when the request
  // came in.
  const token = sessionToken();
  if (!vod || !token) return OFF;
  workFor(vod.key, vodId, token);
  watchPictures(vod.key);
  const state = show(vod);
  tellOfState(vod.key, vodId, state, asked);
  return state;
}

function jobOf(vodId: VodId): HighlightsJob | undefined {
  const key = keyOfVod(vodId);
  return key ? workshop.jobs.get(key) : undefined;
}

export const highlightHandlers: Handlers<keyof typeof highlightRequests> = {
  vodHighlights: (vodId) => answerState(vodId, (vod) => openJob(workshop, vod)),
  againVodHighlights: (vodId) =>
    answerState(vodId, (vod) => {
      // Forgets the stop before the job is opened, which relies on answerState having loaded the
      // store. Unlike findVodHighlights, this doesn't count as asked when the state is told.
      stoppedVods.delete(vod.key);
      return openJob(workshop, vod);
    }),
  findVodHighlights: (vodId, upTo) => answerState(vodId, (vod) => findHighlights(workshop, vod, upTo ?? null), true),
  stopVodHighlights: async (vodId) => {
    await stoppedVods.load();
    // Stopping needs the key alone, so it works without a session token and without resolving the
    // VOD again.
    const key = keyOfVod(vodId);
    return key ? stopHighlights(workshop, key) : OFF;
  },

  highlightsWanted: (vodId, wanted) => {
    const job = jobOf(vodId);
    if (job) {
      wantCaptions(
        job,
        wanted.map(({ place }) => place),
      );
    }
    // Captions go by place in the list and need a job; pictures go by time, and are wanted even
    // when there is no job.
    wantPictures(
      vodId,
      wanted.map(({ time }) => time),
      job,
    );
  },
  vodCaptions: (vodId) => {
    const job = jobOf(vodId);
    return job?.captions ? publicCaptions(job.captions) : null;
  },
  highlightCaption: (vodId, place, again) => {
    const job = jobOf(vodId);
    if (job) askForCaption(job, place, again ?? false);
  },
  highlightCaptionStyle: (vodId, place, style) => {
    const job = jobOf(vodId);
    if (job) setCaptionStyle(job, place, style);
  },

  vodPictures: (vodId) => {
    const vod = vodCapturePlaylist(vodId);
    return vod ? pictureMaker.pictures(vod.key) : [];
  },
  vodFilmWanted: (vodId, times) => {
    const vod = vodCapturePlaylist(vodId);
    // Without a capture playlist nothing is requested, and the times come back unchanged.
    return vod ? pictureMaker.wantFilm(vod, times) : times;
  },
  vodStrip: stripOf,

  highlightNotAClip: async (vodId, span, said) => {
    const key = keyOfVod(vodId);
    if (key) await tellNotAClip(key, span, said);
  },
  reportHighlight: (vodId, event) => {
    // Only these two events count as use of a highlight; every event is still reported below.
    if (event.name === 'highlight_clipped' || event.name === 'highlight_caption_used') markUsed(vodId, event.place);
    reportHighlight(vodId, event);
  },
};

/** The service learns which highlights were worth something. */
function markUsed(vodId: VodId, place: number) {
  const job = jobOf(vodId);
  // Places count from 1, so place 3 reads index 2, and a place outside the list gives undefined
  // and sends nothing. Rough lists and jobs that aren't done are passed over.
  const highlight = job?.state.phase === 'done' && !job.state.rough ? job.state.highlights[place - 1] : undefined;
  // Nobody waits for this, and a failure is dropped, so it can't disturb the report of the event.
  if (job && highlight) workshop.api.used(job.vod.key, highlight.time).catch(() => {});
}
