import './theme-preview.css';
import logo from '../../../resources/icon.svg';
import { avatarFallback } from '../frame/avatars/avatar-fallback.ts';
import { formatViewerCount } from '../frame/display-formats.ts';
import { Icon } from '../widgets/icon.tsx';
import { streamMessages } from '../words/stream-messages.ts';
import { useT } from '../words/use-t.ts';

const SAMPLE = { name: 'Demo', viewers: 61_200 };

/** The application in miniature, drawn in the look of the element around it. */
export function ThemePreview() {
  const t = useT();
  const { initial, background } = avatarFallback(SAMPLE.name);
  return (
    <span className="sv-miniature">
      <span className="sv-strip">
        <img src={logo} alt="" />
        <span className="sv-tabs">
          <Icon name="ph-monitor-play" />
          <Icon name="ph-sliders-horizontal" />
          <Icon name="ph-list-bullets" />
        </span>
        <Icon name="ph-gear-six" />
      </span>
      <span className="sv-stream">
        <span className="btn sv-glass sv-icon sv-small">
          <Icon name="i-vol-off" />
        </span>
        <span className="btn sv-main sv-icon sv-small">
          <Icon name="i-vol" />
        </span>
        <span className="btn sv-main sv-small">
          <Icon name="i-scissors" />
          {t(streamMessages.clip)}
        </span>
      </span>
      <span className="sv-card">
        <span className="sv-line">
          <span className="segp">
            <span className="on">9:16</span>
            <span>1:1</span>
            <span>16:9</span>
          </span>
          <span className="toggle on" />
        </span>
        <span className="sv-row on">
          <span className="sv-face" style={{ background }}>
            {initial}
          </span>
          <b>{SAMPLE.name}</b>
          <span className="sv-live">{formatViewerCount(SAMPLE.viewers, t.language)}</span>
        </span>
      </span>
    </span>
  );
}
