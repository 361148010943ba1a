import './phone-screen.css';
import type { ReactNode } from 'react';

/** Two wrappers around a frame that take no room: a phone and the part of its screen that shows the video. */
export function PhoneScreen({ children }: { children: ReactNode }) {
  return (
    <div className="phone phone-off">
      <div className="phone-box phone-off">{children}</div>
    </div>
  );
}
