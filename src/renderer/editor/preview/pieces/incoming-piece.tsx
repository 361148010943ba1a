import type { CSSProperties } from 'react';
import type { JoinWindow } from '../../../../shared/project/transition-windows.ts';
import { mediaFileSrc } from '../../../frame/media-address.ts';
import { useEditorState, useProject } from '../../controller/editor-context.ts';
import { camsAt, pictureSpace } from '../../geometry/picture-space.ts';
import { CamTiles } from '../cams/cam-tiles.tsx';
import { useMoment } from '../engine.ts';
import { PieceFrame } from './piece-frame.tsx';
import { Still } from './still.tsx';
import { useFollowingVideo } from './use-following-video.ts';

interface IncomingPieceProps {
  join: JoinWindow;
  /** Everything in it can be drawn. */
  onReady: () => void;
}

/** Just inside a piece, seen from its beginning. */
const NUDGE = 0.001;

/** The piece that comes in at a join, as a whole frame, in step with the playhead. */
export function IncomingPiece({ join, onReady }: IncomingPieceProps) {
  const { b: clip, cut, to } = join;
  const media = useProject().media.find(({ id }) => id === clip.mediaId);
  const space = useMoment(({ project, time, selection }) => {
    return pictureSpace(project, clip, time >= to ? time : cut + NUDGE, selection.at(-1));
  });
  const cells = useMoment(({ project, time, selection }) => {
    return camsAt(project, clip, time >= to ? time : cut + NUDGE, selection.at(-1))?.cells;
  });
  if (!media) return null;
  const draw = (style: CSSProperties | undefined) =>
    media.kind === 'image' ? (
      <Still mediaId={media.id} style={style} onDecoded={onReady} />
    ) : (
      <Film join={join} length={media.duration} style={style} onFrame={onReady} />
    );
  return (
    <PieceFrame clip={clip} media={media} space={space} source={media.id} picture={draw}>
      {cells && <CamTiles cells={cells} source={media.id} />}
    </PieceFrame>
  );
}

interface FilmProps {
  join: JoinWindow;
  /** Seconds of its file. */
  length: number;
  style: CSSProperties | undefined;
  onFrame: () => void;
}

/** Its sound comes from the mix. */
function Film({ join, length, style, onFrame }: FilmProps) {
  const src = useEditorState(() => mediaFileSrc(join.b.mediaId));
  const hold = useFollowingVideo(join, length, onFrame);
  return <video ref={hold} src={src} style={style} muted playsInline preload="auto" />;
}
