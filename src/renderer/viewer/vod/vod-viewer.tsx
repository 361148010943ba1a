import './vod-viewer.css';
import { useEffect, useState } from 'react';
import type { VodId } from '../../../shared/links/vod-ids.ts';
import type { VodInfo } from '../../../shared/vods/vod-info.ts';
import { useWatching } from '../../frame/presence-scene.ts';
import { forgetVod, keepVod, lastVod, placeFor } from '../../frame/top-bar/vod-place.ts';
import { useT } from '../../words/use-t.ts';
import { OpenVod } from './open-vod.tsx';
import { dropKept, keptInfo } from './playback/kept-player.ts';
import { vodMessages } from './vod-messages.ts';
import { VodTopBar } from './vod-top-bar.tsx';

/** A past broadcast, to be watched and clipped. */
export function VodViewer({ vodId }: { vodId: VodId }) {
  const t = useT();
  const [back] = useState(() => placeFor(vodId, lastVod()));
  const [info, setInfo] = useState<VodInfo | null | undefined>(() => (back === null ? undefined : keptInfo(vodId)));
  useWatching(info === null ? 0 : 1);
  useEffect(() => {
    // The one that was opened last is the one that the tab leads back to.
    keepVod(vodId, back ?? 0);
    let isCurrent = true;
    const show = (answer: VodInfo | null) => {
      if (!isCurrent) return;
      setInfo(answer);
      if (answer) return;
      forgetVod();
      dropKept();
    };
    strovia.vodInfo(vodId).then(show, (error) => {
      console.error('[vod] a VOD was not opened', error);
      show(null);
    });
    return () => {
      isCurrent = false;
    };
  }, [vodId, back]);
  if (info) return <OpenVod vodId={vodId} info={info} back={back} />;
  return (
    <>
      <VodTopBar />
      <main className="sv-vod">{info === null && <p className="sv-vod-gone">{t(vodMessages.vodGone)}</p>}</main>
    </>
  );
}
