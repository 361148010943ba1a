import './timeline.css';
import { type KeyboardEvent, type PointerEvent, useLayoutEffect, useState } from 'react';
import { useT } from '../../words/use-t.ts';
import { useEditor, useEditorState } from '../controller/editor-context.ts';
import { followPointer } from './gestures/follow-pointer.ts';
import { Lanes } from './lanes/lanes.tsx';
import { lanesView } from './layout/lanes-view.ts';
import {
  clampTimelineHeight,
  savedTimelineHeight,
  saveTimelineHeight,
  TIMELINE_HEIGHT,
} from './layout/remembered-sizes.ts';
import { timelineMessages } from './timeline-messages.ts';
import { Toolbar } from './toolbar/toolbar.tsx';
import { ZoomBar } from './zoom-bar.tsx';

/** The project's rows over time, with their tools. */
export function Timeline() {
  const t = useT();
  const editor = useEditor();
  const [view] = useState(() => lanesView(editor));
  const fitWanted = useEditorState((state) => state.fitWanted);
  useLayoutEffect(() => {
    if (!fitWanted) return;
    view.fit();
    editor.set({ fitWanted: false });
  }, [fitWanted, view, editor]);
  return (
    <section className="sv-timeline" aria-label={t(timelineMessages.timeline)}>
      <ResizeHandle />
      <Toolbar view={view} />
      <Lanes view={view} />
      <ZoomBar view={view} />
    </section>
  );
}

const STEP_PX = 16;

/** The upper edge, which makes the timeline taller or lower. */
function ResizeHandle() {
  const t = useT();
  const { now, set } = useEditor();
  const height = useEditorState((state) => state.timelineHeight);
  useLayoutEffect(() => {
    set({ timelineHeight: savedTimelineHeight() });
    const fit = () => set({ timelineHeight: clampTimelineHeight(now().timelineHeight) });
    addEventListener('resize', fit);
    return () => removeEventListener('resize', fit);
  }, [now, set]);

  const resize = (wanted: number) => {
    const timelineHeight = clampTimelineHeight(wanted);
    set({ timelineHeight });
    saveTimelineHeight(timelineHeight);
  };
  const drag = (event: PointerEvent<HTMLElement>) => {
    const from = event.clientY;
    followPointer(
      event.currentTarget,
      event.nativeEvent,
      ({ clientY }) => resize(height + from - clientY),
      () => {},
    );
  };
  const step = (event: KeyboardEvent) => {
    const by = { ArrowUp: STEP_PX, ArrowDown: -STEP_PX }[event.key];
    if (by === undefined) return;
    event.preventDefault();
    resize(height + by);
  };
  return (
    // biome-ignore lint/a11y/useSemanticElements: a rule cannot be dragged.
    <div
      className="sv-resize"
      role="separator"
      aria-orientation="horizontal"
      aria-label={t(timelineMessages.resizeTimeline)}
      aria-valuemin={TIMELINE_HEIGHT.least}
      aria-valuemax={TIMELINE_HEIGHT.most}
      aria-valuenow={height}
      title={t(timelineMessages.resizeTimelineHint)}
      tabIndex={0}
      onPointerDown={drag}
      onDoubleClick={() => resize(TIMELINE_HEIGHT.default)}
      onKeyDown={step}
    />
  );
}
