import type { ReactNode } from 'react';
import { stay, unwired } from '../unwired.ts';
import { hashFor, isBuilt, type Screen } from './routes.ts';

interface ScreenLinkProps {
  to: Screen;
  /** The address, when it says more than the screen. */
  href?: string;
  /** Names the link where its children don't. */
  label?: string;
  ariaLabel?: string;
  className?: string;
  title?: string;
  /** It leads to the screen that shows it. */
  current?: boolean;
  children?: ReactNode;
}

/** A link to a screen. */
export function ScreenLink({ to, href, label, ariaLabel, className, title, current, children }: ScreenLinkProps) {
  return (
    <a
      href={href ?? hashFor(to)}
      className={className}
      title={title}
      aria-label={ariaLabel}
      aria-current={current ? 'page' : undefined}
      {...(!isBuilt(to) && { ...unwired(label), onClick: stay })}
    >
      {children}
    </a>
  );
}
