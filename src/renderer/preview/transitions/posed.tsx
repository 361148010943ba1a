import { type ReactNode, useId } from 'react';
import type { Pose } from '../../../shared/project/transition-pose.ts';
import { OUTPUT_SIZE } from '../../../shared/render/output.ts';
import { useProject } from '../../workspace/controller/editor-context.ts';
import { useFrameSize } from '../frame/frame-size.ts';
import { PoseFilter } from './pose-filter.tsx';
import { needsFilter, poseStyle } from './pose-style.ts';

interface PosedProps {
  className: string;
  /** None while nothing is posed. */
  pose: Pose | undefined;
  /** Grows with every frame that a search brought: a filter would go on showing the old one. */
  frames: number;
  isHidden?: boolean;
  children?: ReactNode;
}

/** A layer over the whole frame, as one side of a transition stands. */
export function Posed({ className, pose, frames, isHidden, children }: PosedProps) {
  const { aspect } = useProject().settings;
  const size = useFrameSize();
  const id = `${useId()}-${frames}`;
  const filtered = pose && size.width > 0 && needsFilter(pose) ? pose : undefined;
  return (
    <>
      {filtered && (
        <svg width="0" height="0" aria-hidden="true">
          <PoseFilter id={id} pose={filtered} {...size} output={OUTPUT_SIZE[aspect]} />
        </svg>
      )}
      <div className={className} style={pose && poseStyle(pose, filtered && id)} aria-hidden={isHidden}>
        {children}
      </div>
    </>
  );
}
