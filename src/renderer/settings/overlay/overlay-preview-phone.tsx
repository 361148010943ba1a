import { type CSSProperties, useEffect, useState } from 'react';
import type { PreviewFrame } from '../../../bridge/channels/posts.ts';
import { pageAddress } from '../../../shared/page-address.ts';
import { ASPECT_RATIO } from '../../../shared/project/settings.ts';
import type { AppSettings } from '../../../shared/settings/app-settings.ts';
import { OVERLAY_APPS, type OverlayApp } from '../../../shared/settings/overlay-look.ts';
import { PHONES } from '../../phone/geometry/phones.ts';
import { previewFrame } from '../../phone/kept-frame.ts';
import { OverlaySwitch } from '../../phone/overlay-switch.tsx';
import { PhoneScreen } from '../../phone/phone-screen.tsx';
import { useOverlayScene } from '../../phone/scene/use-overlay-scene.ts';
import { useT } from '../../words/use-t.ts';
import { overlayMessages } from './overlay-messages.ts';

/** Until the frame is known, and when there is none. */
const NO_FRAME = { file: '', aspect: '9:16', seconds: 36.6, streamerId: null } as const;

/** The post as an app shows it, over the frame at which the Editor was left. */
export function OverlayPreviewPhone({ settings }: { settings: AppSettings }) {
  const t = useT();
  const { previewOverlay, overlayLook, overlayDetails } = settings;
  const [app, setApp] = useState<OverlayApp>(previewOverlay === 'off' ? 'tiktok' : previewOverlay);
  const [frame, setFrame] = useState<PreviewFrame>(NO_FRAME);
  useEffect(() => {
    let gone = false;
    previewFrame().then(
      (kept) => kept && !gone && setFrame(kept),
      (error) => console.error('[overlay preview] no frame came', error),
    );
    return () => {
      gone = true;
    };
  }, []);
  const aspect = ASPECT_RATIO[frame.aspect];
  const { seconds, streamerId } = frame;
  const shown = useOverlayScene({ app, look: overlayLook, details: overlayDetails, streamerId, aspect, seconds });
  const { W, H } = PHONES[overlayLook.phone];
  return (
    <section className="sv-overlay-phone" aria-label={t(overlayMessages.phonePreview)}>
      <div className="sv-overlay-phone-room" style={{ aspectRatio: W / H }}>
        <PhoneScreen shown={shown} playing>
          <div className="sv-overlay-frame" style={{ '--ratio': aspect } as CSSProperties}>
            {frame.file && <img src={pageAddress(`strovia-media://overlay-preview/${frame.file}`)} alt="" />}
          </div>
        </PhoneScreen>
      </div>
      <OverlaySwitch value={app} choices={OVERLAY_APPS} onChange={setApp} />
    </section>
  );
}
