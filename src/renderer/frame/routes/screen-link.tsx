import type { ReactNode } from 'react';
import { unwired } from '../unwired.ts';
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

/** A link to a screen. Where an `href` leads, the browser would say over the window's lower edge. */
export function ScreenLink({ to, href, label, ariaLabel, className, title, current, children }: ScreenLinkProps) {
  const address = href ?? hashFor(to);
  const follow = () => {
    if (isBuilt(to)) location.hash = address;
  };
  return (
    <a
      role="link"
      tabIndex={0}
      data-screen-link={address}
      className={className}
      title={title}
      aria-label={ariaLabel}
      aria-current={current ? 'page' : undefined}
      // biome-ignore lint/a11y/useValidAnchor: it goes to another screen, only not by the browser's own means
      onClick={follow}
      onKeyDown={({ key }) => key === 'Enter' && follow()}
      {...(!isBuilt(to) && unwired(label))}
    >
      {children}
    </a>
  );
}
