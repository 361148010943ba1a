import './look-frame.css';
import type { Rect } from '../../../../shared/facecams/geometry.ts';
import type { LookPicture } from './look-picture.ts';

/** Draws where the video and the cams stand in a look, with a landscape and a person in their places. */
export function LookFrame({ ratio, fill, game, cams }: LookPicture) {
  return (
    <span className="sv-look-frame" aria-hidden="true" style={{ aspectRatio: ratio, background: fill ?? undefined }}>
      {fill === null && <Stream className="sv-look-backdrop" />}
      <span style={placed(game)}>
        <Stream />
      </span>
      {cams.map((cam, index) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: a cam is its place among the others
        <span key={index} className="sv-look-cam" style={placed(cam)}>
          <Person />
        </span>
      ))}
    </span>
  );
}

const placed = ({ x, y, w, h }: Rect) => ({ left: `${x}%`, top: `${y}%`, width: `${w}%`, height: `${h}%` });

const Stream = ({ className }: { className?: string }) => (
  <svg viewBox="0 0 160 90" preserveAspectRatio="xMidYMid slice" className={className} aria-hidden="true">
    <g fill="#fff">
      <rect width="160" height="90" opacity="0.16" />
      <circle cx="120" cy="27" r="12" opacity="0.7" />
      <path d="M0 60 36 32 66 54 94 34 160 78V90H0Z" opacity="0.3" />
      <path d="M0 73C28 62 52 80 84 74S136 62 160 70V90H0Z" opacity="0.45" />
    </g>
  </svg>
);

const Person = () => (
  <svg viewBox="0 0 40 40" preserveAspectRatio="xMidYMax meet" fill="currentColor" aria-hidden="true">
    <circle cx="20" cy="16" r="7.5" />
    <path d="M5 40C5 30 11 25.5 20 25.5S35 30 35 40Z" />
  </svg>
);
