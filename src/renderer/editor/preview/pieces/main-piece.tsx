import type { PointerEvent } from 'react';
import type { Project } from '../../../../shared/project/document.ts';
import { useStore } from '../../../stores/store.ts';
import { useEditor } from '../../controller/editor-context.ts';
import { camsAt, pictureSpace } from '../../geometry/picture-space.ts';
import { CAM_SLACK, moveCam } from '../cams/cam-gestures.ts';
import { CamTiles } from '../cams/cam-tiles.tsx';
import { useEngine, useMoment } from '../engine.ts';
import { frameOnScreen, holdGesture, type Travel } from '../gesture.ts';
import { PieceFrame } from './piece-frame.tsx';
import { Still } from './still.tsx';

/** The piece of the main track under the playhead; through a transition, the one that goes out. */
export function MainPiece() {
  const { main, sound } = useEngine();
  const generation = useStore(sound.generation);
  const clip = useMoment((moment) => moment.clip);
  const media = useMoment(({ project }) => project.media.find(({ id }) => id === clip?.mediaId));
  const space = useMoment(({ project, layoutAt, selection }) => {
    return clip && pictureSpace(project, clip, layoutAt, selection.at(-1));
  });
  // The same element plays every video, so that sound and picture go on from cut to cut.
  const isWaiting = media?.kind !== 'video';
  const still = media?.kind === 'image' ? media.id : undefined;
  const source = `${media?.id}#${generation}`;
  return (
    <PieceFrame
      clip={clip}
      media={media}
      space={space}
      source={source}
      picture={(style) => (
        <>
          {/* biome-ignore lint/a11y/useMediaCaption: captions are drawn over the whole frame */}
          <video
            key={generation}
            ref={main.picture.hold}
            style={style}
            data-waits={isWaiting}
            playsInline
            preload="auto"
          />
          {still && <Still mediaId={still} style={style} onDecoded={main.stillIsDecoded} />}
        </>
      )}
    >
      <MainCams source={source} />
    </PieceFrame>
  );
}

/** The facecams of the piece, which can be dragged anywhere. */
function MainCams({ source }: { source: string }) {
  const editor = useEditor();
  const engine = useEngine();
  const shown = useMoment(({ project, clip, layoutAt, selection }) => {
    const cams = clip && camsAt(project, clip, layoutAt, selection.at(-1));
    return clip && cams && { clip, cams };
  });
  if (!shown) return null;
  const { clip, cams } = shown;
  const press = (press: PointerEvent<HTMLElement>, index: number) => {
    const frame = frameOnScreen(press.currentTarget);
    if (!frame || press.button !== 0) return;
    editor.select(cams.block.id);
    const move = (project: Project, { dx, dy }: Travel) => moveCam(project, clip, cams, index, { dx, dy, frame });
    holdGesture({ editor, engine }, press, move, CAM_SLACK);
  };
  return <CamTiles cells={cams.cells} source={source} onCamPress={press} />;
}
