import './progress-ring.css';

const RADIUS = 23;
const AROUND = 2 * Math.PI * RADIUS;

/** How much is done, as an arc around the number. */
export const ProgressRing = ({ percent }: { percent: number }) => (
  <span className="sv-ring">
    <svg viewBox="0 0 54 54" aria-hidden="true">
      <circle cx="27" cy="27" r={RADIUS} />
      <circle cx="27" cy="27" r={RADIUS} strokeDasharray={AROUND} strokeDashoffset={AROUND * (1 - percent / 100)} />
    </svg>
    {percent}%
  </span>
);
