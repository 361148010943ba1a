/*
 * Lays out the header in a row: the brand with its marks, the tabs, the pills and actions, and the
 * link to the settings. Whether `screen` is given decides the form of the bar. Without it the
 * tabs, the notice, the feedback button and the settings link are left out, while the pills and
 * the passed actions stay. With it the same value also marks the current link.
 */
import './top-bar.css';
import { type ReactNode, useRef } from 'react';
import logo from '../../../../resources/icon.svg?inline';
import { useAppInfo } from '../../stores/app-info.ts';
import { Icon } from '../../widgets/icon.tsx';
import { useT } from '../../words/use-t.ts';
import { FeedbackButton } from '../feedback/feedback-button.tsx';
import { isBeta } from '../is-beta.ts';
import type { Screen } from '../routes/routes.ts';
import { ScreenLink } from '../routes/screen-link.tsx';
import { useFitToWindow } from './fit-to-window.ts';
import { ScreenTabs } from './screen-tabs.tsx';
import { ToolsPill } from './tools-pill.tsx';
import { topBarMessages } from './top-bar-messages.ts';
import { UpdatePill } from './update-pill.tsx';

/**
 * `leading` and `children` are drawn even without a `screen`, but `notice` is dropped then.
 */
interface TopBarProps {
  /** The screen that shows the bar; none at a gate, where the bar is bare: no tabs and no way out. */
  screen?: Screen;
  /** A short-lived note beside the brand; it moves nothing. */
  notice?: ReactNode;
  /** The first of the screen's actions. */
  leading?: ReactNode;
  /** The screen's own actions. */
  children?: ReactNode;
}

/** The header of every screen. */
export function TopBar({ screen, notice, leading, children }: TopBarProps) {
  const t = useT();
  const bar = useRef<HTMLElement>(null);
  useFitToWindow(bar);
  // The application's info can be absent at first. The version is undefined then and counts as no
  // beta, so the tag and the feedback button appear once a beta version is known.
  const version = useAppInfo()?.version;
  const beta = version !== undefined && isBeta(version);
  return (
    <header ref={bar} className={screen ? 'top' : 'top bare'}>
      <div className="top-start">
        <ScreenLink to="home" className="top-brand" ariaLabel={t(topBarMessages.home)} current={screen === 'home'}>
          <img src={logo} alt="" />
          <b>Strovia</b>
        </ScreenLink>
        {beta && <span className="sv-tag">{t(topBarMessages.beta)}</span>}
        {beta && screen && <FeedbackButton screen={screen} />}
        {screen && <div className="top-notice">{notice}</div>}
      </div>
      {screen && <ScreenTabs screen={screen} />}
      <div className="top-end">
        <ToolsPill />
        <UpdatePill />
        {leading}
        {children}
      </div>
      {screen && (
        <ScreenLink
          to="settings"
          className={screen === 'settings' ? 'btn sv-quiet sv-icon sv-settings on' : 'btn sv-quiet sv-icon sv-settings'}
          title={t(topBarMessages.settings)}
          ariaLabel={t(topBarMessages.settings)}
          current={screen === 'settings'}
        >
          <Icon name="ph-gear-six" />
        </ScreenLink>
      )}
    </header>
  );
}
