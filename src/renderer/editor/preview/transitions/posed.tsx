import { type ReactNode, useId, useState } from 'react';
import type { Pose } from '../../../../shared/project/transition-pose.ts';
import { OUTPUT_SIZE } from '../../../../shared/render/output.ts';
import { useProject } from '../../controller/editor-context.ts';
import { useFrameSize } from '../frame-size.ts';
import { PoseFilter } from './pose-filter.tsx';
import { needsFilter, poseStyle } from './pose-style.ts';

interface PosedProps {
  className: string;
  /** None while nothing is posed. */
  pose: Pose | undefined;
  isHidden?: boolean;
  children?: ReactNode;
}

/** A layer over the whole frame, as one side of a transition stands. */
export function Posed({ className, pose, isHidden, children }: PosedProps) {
  const { aspect } = useProject().settings;
  const size = useFrameSize();
  // A filter goes on showing the old frame of a video that was sought, until it is another one.
  const [searches, setSearches] = useState(0);
  const id = `${useId()}-${searches}`;
  const filtered = pose && size.width > 0 && needsFilter(pose) ? pose : undefined;
  return (
    <>
      {filtered && (
        <svg width="0" height="0" aria-hidden="true">
          <PoseFilter id={id} pose={filtered} {...size} output={OUTPUT_SIZE[aspect]} />
        </svg>
      )}
      <div
        className={className}
        style={pose && poseStyle(pose, filtered && id)}
        aria-hidden={isHidden}
        onSeekedCapture={filtered && (() => setSearches((count) => count + 1))}
      >
        {children}
      </div>
    </>
  );
}
