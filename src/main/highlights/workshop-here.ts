import { captionChoiceOf } from '../../shared/highlights/caption-choice.ts';
import { type HighlightUsageEvent, HighlightUsageEventSchema } from '../../shared/highlights/usage-events.ts';
import type { HighlightsKey, VodId } from '../../shared/links/vod-ids.ts';
import { pushEvent } from '../core/push-event.ts';
import { currentSettings } from '../core/settings.ts';
import { holdAwake } from '../core/stay-awake.ts';
import { uiLanguage } from '../core/translate.ts';
import { trackUsage } from '../reports/track-usage.ts';
import { sessionToken } from '../sign-in/session.ts';
import { makeTempFolder } from '../tools/own-temp.ts';
import { findVod } from '../vods/open/open-vods.ts';
import { createHighlightsApi } from './client/highlights-api.ts';
import { createServiceRequester } from './client/service-requester.ts';
import { decodeVod } from './decoding/decode-vod.ts';
import { readVodSegments } from './decoding/vod-segments.ts';
import { createWorkingTurn } from './job/working-turn.ts';
import { WAITS, type Workshop } from './job/workshop.ts';
import { tellOfState } from './notices/tell-of-state.ts';
import { clipFromVod, pictureFromKept, pictureFromVod } from './pictures/mosaics.ts';
import { pickSpeech } from './speech/pick-speech.ts';
import { stoppedVods } from './stopped-vods.ts';
import { askFirstPictures } from './viewer-pictures.ts';
import { freshHighlightsSource, vodEventProps } from './vod-for-highlights.ts';

/** The session in whose name the jobs run; they end with it. */
let jobsToken: string | null = null;
/** Under which id each VOD was last opened. */
const vodIds = new Map<HighlightsKey, VodId>();

const vodIdOf = (key: HighlightsKey) => vodIds.get(key) ?? null;

/** The user asks for something in the name of the session that they have now. */
export function workFor(key: HighlightsKey, vodId: VodId, token: string) {
  jobsToken = token;
  vodIds.set(key, vodId);
}

/** Answers whether the jobs have lost their session. */
export function leaveSession(): boolean {
  const isOver = jobsToken !== null && sessionToken() !== jobsToken;
  if (isOver) jobsToken = null;
  return isOver;
}

export function reportHighlight(id: VodId | null, event: HighlightUsageEvent) {
  const { success, data } = HighlightUsageEventSchema.safeParse(event);
  if (!success) return;
  const { name, ...props } = data;
  trackUsage(name, { ...vodEventProps(id && findVod(id)), ...props });
}

export const captionChoiceNow = () => captionChoiceOf(currentSettings(), uiLanguage());

const token = () => (sessionToken() === jobsToken ? jobsToken : null);

/** What the jobs of this process work with. */
export const workshop: Workshop = {
  jobs: new Map(),
  turn: createWorkingTurn(),
  listings: { known: new Map(), stop: new AbortController() },
  api: createHighlightsApi(createServiceRequester({ token })),
  media: { readSegments: readVodSegments, decode: decodeVod, pictureFromKept, pictureFromVod, clipFromVod },
  speech: pickSpeech,
  lookAgain: async ({ key }) => {
    const id = vodIdOf(key);
    return id && freshHighlightsSource(id);
  },
  makeFolder: makeTempFolder,
  holdAwake: () => holdAwake('highlights'),
  stopped: stoppedVods,
  publish: (job, state) => {
    const { key } = job.vod;
    pushEvent('highlightsChanged', { key, state });
    tellOfState(key, vodIdOf(key), state);
    askFirstPictures(job, vodIdOf(key));
  },
  publishCaptions: (key, captions) => pushEvent('highlightsCaptionsChanged', { key, captions }),
  captionChoice: captionChoiceNow,
  report: (key, event) => reportHighlight(vodIdOf(key), event),
  waits: WAITS,
};
