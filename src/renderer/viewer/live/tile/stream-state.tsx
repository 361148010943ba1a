/*
 * Draws what lies over a picture: a spinner, words for the phase, a detail and a button to try
 * again. Phase and failure come from the stream's store. A stall during play is no phase of its
 * own, so it is found by looking at the video element at intervals. While the stream plays without
 * a stall, nothing is drawn.
 */
import { useEffect, useState } from 'react';
import type { Streamer } from '../../../../shared/accounts/accounts-document.ts';
import { SITE_NAMES } from '../../../../shared/links/site-hosts.ts';
import { explainFailure } from '../../../../shared/words/failure.ts';
import { failureMessages } from '../../../../shared/words/failure-messages.ts';
import { StreamerAvatar } from '../../../frame/avatars/streamer-avatar.tsx';
import { useTakingLong, useToolsWhy } from '../../../frame/tools-wait.ts';
import { useStore } from '../../../stores/store.ts';
import { commonMessages } from '../../../words/common-messages.ts';
import { GetHelp } from '../../../words/get-help.tsx';
import { streamMessages } from '../../../words/stream-messages.ts';
import { useT } from '../../../words/use-t.ts';
import { viewerMessages } from '../../viewer-messages.ts';
import type { LiveStream } from '../stream/live-stream.ts';
import { reloadStream } from '../stream/stream-watch.ts';
import { tileMessages } from './tile-messages.ts';

/** What stands over a picture that doesn't play, or not yet. */
export function StreamState({ stream, streamer }: { stream: LiveStream; streamer: Streamer }) {
  const t = useT();
  const { phase, failure } = useStore(stream.state);
  const isWaiting = phase === 'starting' || phase === 'reconnecting';
  const isSlow = useTakingLong(isWaiting);
  const why = useToolsWhy(t, phase === 'no-streamlink', ['streamlink']);
  // The hook stands before the phase check on purpose: the other way round, it would be skipped in
  // some phases, and React needs the same hooks at each drawing.
  const isDry = useRunsDry(stream) && phase === 'playing';
  // Has to stay below all the hooks for the same reason.
  if (phase === 'playing' && !isDry) return null;
  // "playing" gets this far only when the picture has run dry, and then the spinner stands without
  // words.
  const texts = {
    starting: null,
    playing: null,
    reconnecting: t(tileMessages.reconnecting),
    offline: t(streamMessages.offline),
    failed: explainFailure(t, t(tileMessages.streamFailed), failure),
    'no-streamlink': why?.text ?? t(failureMessages.tools),
  };
  // Slowness goes first; the note on trying again is for a failed stream alone.
  const detail = isSlow
    ? t(viewerMessages.siteSlow, { site: SITE_NAMES[streamer.platform] })
    : phase === 'failed' && t(tileMessages.tryingAgain);
  return (
    <div className="sv-stream-state" data-phase={phase}>
      {!stream.picture.player() && <StreamerAvatar streamer={streamer} className="sv-stream-face" />}
      {(isWaiting || isDry || phase === 'no-streamlink') && (
        <span className="sv-spinner" role="img" aria-label={t(viewerMessages.loading)} />
      )}
      {texts[phase] && (
        <b role="status">
          {texts[phase]} {why?.stopped && <GetHelp />}
        </b>
      )}
      {detail && <span>{detail}</span>}
      {phase === 'failed' && (
        <button type="button" className="btn sv-small" onClick={() => reloadStream(stream)}>
          {t(commonMessages.tryAgain)}
        </button>
      )}
    </div>
  );
}

const LOOK_MS = 500;

/** Whether the picture has stood still for a moment because nothing more has come. */
function useRunsDry({ picture }: LiveStream): boolean {
  // Dry looks in a row, counted no further than 2. At the cap, as at 0, the value stays the same,
  // so a long stall or steady play causes no new drawings.
  const [looks, setLooks] = useState(0);
  useEffect(() => {
    const timer = setInterval(() => {
      const video = picture.player()?.video;
      // A paused video isn't dry, and neither is a missing player; both set the count back to 0.
      const isDry = video && !video.paused && video.readyState < HTMLMediaElement.HAVE_FUTURE_DATA;
      setLooks((before) => (isDry ? Math.min(2, before + 1) : 0));
    }, LOOK_MS);
    return () => clearInterval(timer);
  }, [picture]);
  // Two looks, 500 ms apart, must both find it dry, so a short gap seen by one look doesn't flash
  // a spinner. A single good look ends it.
  return looks > 1;
}
