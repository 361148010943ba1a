import type { ReactNode } from 'react';
import { ScreenLink } from '../../frame/routes/screen-link.tsx';
import { TopBar } from '../../frame/top-bar/top-bar.tsx';
import { Icon } from '../../widgets/icon.tsx';
import { useT } from '../../words/use-t.ts';
import { vodMessages } from './vod-messages.ts';

/** The Viewer's bar with a way back to where links are pasted. */
export function VodTopBar({ children }: { children?: ReactNode }) {
  const t = useT();
  const home = (
    <ScreenLink to="home" className="btn sv-quiet">
      <Icon name="i-back" />
      {t(vodMessages.home)}
    </ScreenLink>
  );
  return (
    <TopBar screen="viewer" leading={home}>
      {children}
    </TopBar>
  );
}
