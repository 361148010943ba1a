import type { CSSProperties } from 'react';
import { GateScreen } from '../../frame/gate-screen.tsx';
import { useT } from '../../words/use-t.ts';
import { updatingMessages } from './updating-messages.ts';

interface UpdatingProps {
  version: string;
  /** Of the download; without it the application restarts. */
  percent?: number | undefined;
}

/** While an update arrives that Strovia can't do without. The main process restarts into it by itself. */
export function Updating({ version, percent }: UpdatingProps) {
  const t = useT();
  const done = percent ?? 100;
  return (
    <GateScreen title={t(updatingMessages.title)}>
      <div
        role="progressbar"
        className="sv-bar"
        aria-label={t(updatingMessages.downloadingLabel)}
        aria-valuemin={0}
        aria-valuemax={100}
        aria-valuenow={done}
        style={{ '--done': `${done}%` } as CSSProperties}
      />
      <p role="status">
        {percent === undefined
          ? t(updatingMessages.restarting)
          : t.rich(updatingMessages.downloading, { percent, b: (words) => <b>{words}</b> })}
      </p>
      <p className="sv-note">{t(updatingMessages.why, { version })}</p>
    </GateScreen>
  );
}
