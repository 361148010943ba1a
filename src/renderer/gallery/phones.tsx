/*
 * Draws the overlay of each app on each phone, around an empty box in place of the video. One JSON
 * value in the address can override the defaults or pick a single pair. It is parsed while the
 * module loads, so malformed JSON stops the page before anything is drawn.
 */
import '../themes/sheet/sheet.css';
import './phones.css';
import './bridge.ts';
import type { CSSProperties } from 'react';
import { createRoot } from 'react-dom/client';
import { ASPECT_RATIO } from '../../shared/project/settings.ts';
import { DEFAULT_OVERLAY_DETAILS, type OverlayDetails } from '../../shared/settings/overlay-details.ts';
import {
  DEFAULT_OVERLAY_LOOK,
  OVERLAY_APPS,
  OVERLAY_PHONES,
  type OverlayApp,
  type OverlayLook,
} from '../../shared/settings/overlay-look.ts';
import { PhoneScreen } from '../phone/phone-screen.tsx';
import { useOverlayScene } from '../phone/scene/use-overlay-scene.ts';

/**
 * Each part may be left out, and a partial `look` or `details` replaces just the fields that it
 * names. `only` must have the phone first and then the app; a pair that matches none leaves the
 * page empty.
 */
interface Shown {
  /** One alone, such as "iphone tiktok". */
  only?: string;
  look?: Partial<OverlayLook>;
  details?: Partial<OverlayDetails>;
  aspect?: keyof typeof ASPECT_RATIO;
  seconds?: number;
}

/** `?language=de&shown={"look":{"text":"bars"},"details":{"song":"Night Drive"},"aspect":"16:9"}` */
const shown: Shown = JSON.parse(new URLSearchParams(location.search).get('shown') ?? '{}');

interface OnePhoneProps {
  app: OverlayApp;
  phone: OverlayLook['phone'];
}

function OnePhone({ app, phone }: OnePhoneProps) {
  const aspect = ASPECT_RATIO[shown.aspect ?? '9:16'];
  // `phone` stands after the spread look, so a phone named in the address cannot replace the one
  // of this cell. A given `seconds` of 0 is kept, because `??` replaces just null and undefined.
  const onPhone = useOverlayScene({
    app,
    look: { ...DEFAULT_OVERLAY_LOOK, ...shown.look, phone },
    details: { ...DEFAULT_OVERLAY_DETAILS, ...shown.details },
    streamerId: null,
    aspect,
    seconds: shown.seconds ?? 40,
  });
  return (
    <div>
      <PhoneScreen shown={onPhone} playing>
        <div className="video" style={{ '--ratio': aspect } as CSSProperties} />
      </PhoneScreen>
    </div>
  );
}

/** Every app on every phone, to see what a changed number does. */
const Phones = () => (
  <main className="phones">
    {OVERLAY_PHONES.flatMap((phone) =>
      OVERLAY_APPS.filter((app) => `${phone} ${app}` === (shown.only ?? `${phone} ${app}`)).map((app) => (
        <OnePhone key={app} app={app} phone={phone} />
      )),
    )}
  </main>
);

const root = document.getElementById('root');
if (root) createRoot(root).render(<Phones />);
