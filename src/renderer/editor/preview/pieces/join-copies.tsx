import './join-copies.css';
import { memo, useCallback, useEffect, useRef } from 'react';
import type { JoinWindow } from '../../../../shared/project/transition-windows.ts';
import { useEngine, useMoment } from '../engine.ts';
import { joinKey } from '../playback/staging.ts';
import { Posed } from '../transitions/posed.tsx';
import { IncomingPiece } from './incoming-piece.tsx';

/** The pieces that come in at the joins around the playhead, each beside the main picture until that shows it itself. */
export function JoinCopies() {
  const joins = useMoment(({ copies }) => copies.map(({ join }) => join));
  if (joins.length === 0) return null;
  return (
    <>
      {/* What a pose uncovers is black, and copies out of sight stay so. */}
      <div className="sv-black" />
      {joins.map((join) => (
        <Copy key={joinKey(join)} join={join} />
      ))}
    </>
  );
}

const Piece = memo(IncomingPiece);

function Copy({ join }: { join: JoinWindow }) {
  const { showing } = useEngine();
  const key = joinKey(join);
  const copy = useMoment(({ copies }) => copies.find((copy) => joinKey(copy.join) === key));
  const isReady = useRef(false);
  const onReady = useCallback(() => {
    if (isReady.current) return;
    isReady.current = true;
    showing.copyIsReady(key, true);
  }, [showing, key]);
  useEffect(() => {
    return () => {
      if (isReady.current) showing.copyIsReady(key, false);
    };
  }, [showing, key]);
  const isShown = copy?.isShown === true;
  return (
    <>
      <Posed
        className={isShown ? 'sv-join-copy sv-shown' : 'sv-join-copy'}
        pose={isShown ? copy.pose : undefined}
        isHidden={!isShown}
      >
        <Piece join={join} onReady={onReady} />
      </Posed>
      {isShown && copy.white > 0 && <div className="sv-white" style={{ opacity: copy.white }} />}
    </>
  );
}
