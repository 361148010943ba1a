import './captions.css';
import { useMemo } from 'react';
import { captionsWrittenIn } from '../../../../shared/captions/caption-languages.ts';
import type { Caption } from '../../../../shared/project/caption.ts';
import { captionAt } from '../../../../shared/project/queries.ts';
import { ASPECT_RATIO, captionLook } from '../../../../shared/project/settings.ts';
import { captionMotion } from '../../../../shared/render/motion.ts';
import { captionBoxPath } from '../../../text/drawing/draw-caption.ts';
import { useFinishedLoads } from '../../../text/finished-loads.ts';
import { type CaptionLayout, layoutCaption } from '../../../text/layout/caption-layout.ts';
import { REFERENCE_WIDTH } from '../../../text/layout/text-layout.ts';
import { useT } from '../../../words/use-t.ts';
import { useEditor } from '../../controller/editor-context.ts';
import { useEngine, useMoment } from '../engine.ts';
import { frameOnScreen, holdGesture } from '../gesture.ts';
import { previewMessages } from '../preview-messages.ts';
import { useTyping } from '../typing/use-typing.ts';
import { CaptionCanvas } from './caption-canvas.tsx';
import { CaptionEditor } from './caption-editor.tsx';
import { moveCaptions } from './move-captions.ts';

/** The caption under the playhead, cut off at the frame's edge as in the rendered video. */
export function CaptionLayer() {
  const caption = useMoment(({ project, time }) => captionAt(project, time));
  return <div className="sv-captions">{caption && <ShownCaption key={caption.id} caption={caption} />}</div>;
}

function ShownCaption({ caption }: { caption: Caption }) {
  const { typing } = useEngine();
  const isTyping = useTyping(caption.id);
  const look = useMoment(({ project }) => captionLook(project.settings));
  const aspect = useMoment(({ project }) => project.settings.aspect);
  const language = useMoment(({ project }) => captionsWrittenIn(project));
  const motion = isTyping ? undefined : captionMotion(look);
  const scale = useMoment(({ time }) => motion?.scaleAt(time - caption.start) ?? 1);
  const loads = useFinishedLoads();
  // biome-ignore lint/correctness/useExhaustiveDependencies: another font breaks lines elsewhere
  const layout = useMemo(() => layoutCaption(caption.text, look, language), [caption.text, look, language, loads]);

  const percent = (length: number) => (length / (REFERENCE_WIDTH / ASPECT_RATIO[aspect])) * 100;
  const style = {
    left: `${look.captionX - 50}%`,
    top: `${look.captionY - percent(layout.bottom)}%`,
    height: `${percent(layout.height)}%`,
    scale,
    transformOrigin: `50% ${(layout.bottom / layout.height) * 100}%`,
  };
  return (
    <div className="sv-caption" style={style}>
      {isTyping ? (
        <CaptionEditor
          caption={caption}
          look={look}
          layout={layout}
          language={language}
          onDone={() => typing.emit(null)}
        />
      ) : (
        <>
          <CaptionCanvas words={caption.text} layout={layout} look={look} language={language} />
          <Outline
            caption={caption}
            layout={layout}
            path={captionBoxPath(layout, look)}
            height={percent(layout.lines.length * layout.lineHeight)}
          />
        </>
      )}
    </div>
  );
}

interface OutlineProps {
  caption: Caption;
  layout: CaptionLayout;
  path: string;
  /** Of all lines, in percent of the frame. */
  height: number;
}

/** The part of the picture that can be pressed: drawn on it, the words themselves can't. */
function Outline({ caption, layout, path, height }: OutlineProps) {
  const t = useT();
  const editor = useEditor();
  const engine = useEngine();
  const isSelected = useMoment(({ selection }) => selection.at(-1) === caption.id);
  const isCentred = useMoment(({ project }) => project.settings.captionCentred);
  return (
    <svg
      viewBox={`0 0 ${REFERENCE_WIDTH} ${layout.height}`}
      preserveAspectRatio="none"
      className={isSelected ? 'on' : undefined}
      aria-label={caption.text}
      role="img"
      onPointerDown={(press) => {
        const frame = frameOnScreen(press.currentTarget);
        if (!frame || press.button !== 0) return;
        editor.select(caption.id);
        holdGesture({ editor, engine }, press, (project, { dx, dy }) => moveCaptions(project, frame, height, dx, dy));
      }}
      onDoubleClick={() => !editor.now().playing && engine.typing.emit(caption.id)}
    >
      <title>{t(isCentred ? previewMessages.dragCaptionVertical : previewMessages.dragCaptions)}</title>
      <path d={path} />
    </svg>
  );
}
