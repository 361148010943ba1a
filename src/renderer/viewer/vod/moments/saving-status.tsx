import type { CSSProperties } from 'react';
import { useEffect, useState } from 'react';
import { SITE_NAMES, type Site } from '../../../../shared/links/site-hosts.ts';
import type { VodId } from '../../../../shared/links/vod-ids.ts';
import { useToolsWhy } from '../../../frame/tools-wait.ts';
import { GetHelp } from '../../../words/get-help.tsx';
import { useT } from '../../../words/use-t.ts';
import { captureText } from '../../clipping/capture-text.ts';
import { momentsMessages } from './moments-messages.ts';
import { useLinkProgress } from './use-link-progress.ts';
import type { SaveBatch } from './vod-moment.ts';

interface SavingStatusProps {
  vodId: VodId;
  site: Site;
  batch: SaveBatch;
}

/** Which clip is on its way, how far it is and how long that usually takes. */
export function SavingStatus({ vodId, site, batch }: SavingStatusProps) {
  const t = useT();
  const { n, count, getting, seconds } = batch;
  const usual = useUsualSeconds(vodId, getting, seconds);
  const percent = useLinkProgress(getting);
  const why = useToolsWhy(t, true, ['ffmpeg']);
  const platform = SITE_NAMES[site];
  const duration = captureText(seconds, t);
  return (
    <div className="sv-vod-saving">
      <b role="status">
        {count > 1
          ? t(momentsMessages.gettingMoment, { n, count, platform })
          : t(momentsMessages.gettingVod, { duration, platform })}
      </b>
      {why ? (
        <span>
          {why.text} {why.stopped && <GetHelp />}
        </span>
      ) : (
        usual !== null && <span>{t(momentsMessages.usually, { duration: captureText(usual, t) })}</span>
      )}
      <div
        role="progressbar"
        className="sv-bar"
        aria-label={t(momentsMessages.downloadProgress)}
        aria-valuemin={0}
        aria-valuemax={100}
        aria-valuenow={percent}
        style={{ '--done': `${percent}%` } as CSSProperties}
      />
    </div>
  );
}

function useUsualSeconds(vodId: VodId, getting: number, seconds: number): number | null {
  const [usual, setUsual] = useState<{ getting: number; seconds: number | null } | null>(null);
  useEffect(() => {
    let isCurrent = true;
    const show = (answer: number | null) => isCurrent && setUsual({ getting, seconds: answer });
    strovia.vodClipUsual(vodId, seconds).then(show, () => show(null));
    return () => {
      isCurrent = false;
    };
  }, [vodId, getting, seconds]);
  return usual?.getting === getting ? usual.seconds : null;
}
