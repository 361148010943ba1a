import { memo } from 'react';
import type { Media } from '../../../../shared/project/media.ts';
import { waveformPoints, waveformWindow } from './waveform-window.ts';

interface WaveformProps {
  media: Media | undefined;
  /** Seconds of the file. */
  from: number;
  duration: number;
  /** Of the block, in pixels. */
  width: number;
}

/** The sound of a stretch of a file, stretched over its block. */
export const Waveform = memo(function Waveform({ media, from, duration, width }: WaveformProps) {
  const peaks = waveformWindow(media?.waveform ?? [], media?.duration ?? 0, from, duration, waveformPoints(width));
  if (peaks.length === 0) return <i className="sv-flat-sound" />;
  const lines = peaks.map((peak, x) => `M${x + 0.5} ${50 - peak * 46}V${50 + peak * 46}`).join('');
  return (
    <svg className="sv-waveform" viewBox={`0 0 ${peaks.length} 100`} preserveAspectRatio="none" aria-hidden="true">
      <path d={lines} />
    </svg>
  );
});
