import type { OverlayApp } from '../../../shared/settings/overlay-look.ts';
import {
  ios,
  type PhoneModel,
  PX,
  px,
  reelsBottom,
  reelsTop,
  shortsBottom,
  shortsTop,
  tiktokNavTop,
} from './phones.ts';

/** In points of the phone; it may reach beyond the screen. */
export interface VideoPlacement {
  x: number;
  y: number;
  w: number;
  h: number;
}

/** Where an app puts a video of this width by its height. */
export function videoRect(app: OverlayApp, phone: PhoneModel, aspect: number): VideoPlacement {
  if (app === 'tiktok') return tiktokVideo(phone, aspect);
  return app === 'shorts' ? shortsVideo(phone, aspect) : reelsVideo(phone, aspect);
}

const fullWidth = ({ W }: PhoneModel, aspect: number, middle: number): VideoPlacement => ({
  x: 0,
  y: middle - W / aspect / 2,
  w: W,
  h: W / aspect,
});

function covering({ W }: PhoneModel, aspect: number, top: number, height: number): VideoPlacement {
  const w = Math.max(W, height * aspect);
  return { x: (W - w) / 2, y: top + (height - w / aspect) / 2, w, h: w / aspect };
}

export function tiktokVideo(phone: PhoneModel, aspect: number): VideoPlacement {
  const bottom = tiktokNavTop(phone);
  if (aspect > 9 / 16 + 0.01) return fullWidth(phone, aspect, bottom / 2);
  if (ios(phone)) return covering(phone, aspect, 0, bottom);
  return { x: 0, y: phone.status, w: phone.W, h: phone.W / aspect };
}

function reelsVideo(phone: PhoneModel, aspect: number): VideoPlacement {
  if (ios(phone)) return aspect <= 0.6 ? covering(phone, aspect, 0, phone.H) : fullWidth(phone, aspect, 395.33);
  const top = reelsTop(phone);
  const height = reelsBottom(phone) - top;
  const isWide = aspect / (phone.W / height) - 1 > 0.1;
  return isWide ? fullWidth(phone, aspect, top + height / 2) : covering(phone, aspect, top, height);
}

/** Shorts decides in whole pixels. */
function shortsVideo(phone: PhoneModel, aspect: number): VideoPlacement {
  const top = shortsTop(phone);
  const box = { w: Math.round(phone.W * PX), h: Math.round((shortsBottom(phone) - top) * PX) };
  const { x, y, w, h } = shortsVideoRect(box, clipPixels(aspect), ios(phone) ? 0.25 : 0.1);
  return { x: px(x), y: top + px(y), w: px(w), h: px(h) };
}

type Pixels = Pick<VideoPlacement, 'w' | 'h'>;

/** A video as the apps receive it. */
const clipPixels = (aspect: number): Pixels =>
  aspect < 1 ? { w: 1080, h: Math.round(1080 / aspect) } : { w: Math.round(1080 * aspect), h: 1080 };

/** Fills the box as long as that cuts off no larger share of the video than allowed. */
function shortsVideoRect(box: Pixels, video: Pixels, mostCutOff: number): VideoPlacement {
  const whole = Math.trunc;
  const wider = (video.w * box.h) / (box.w * video.h) - 1;
  let fitted = box;
  if (wider > 0.01) fitted = { w: box.w, h: whole((box.w * video.h) / video.w) };
  if (wider < -0.01) fitted = { w: whole((video.w * box.h) / video.h), h: box.h };
  const shape = fitted.h / fitted.w;

  let { w, h } = box;
  if (shape > 1.5) {
    const across = whole(box.h / shape);
    if (across >= box.w) w = across;
    else {
      h = whole(box.h * (box.w / across));
      w = whole(across * (box.w / across));
    }
  } else if (fitted.h < box.h) h = whole(box.w * shape);
  else w = whole(box.h / shape);

  if (w >= box.w && h >= box.h) {
    const boxShape = box.h / box.w;
    const cutOff = shape > boxShape ? shape / boxShape - 1 : boxShape / shape - 1;
    if (cutOff > mostCutOff) {
      w = boxShape < shape ? whole(box.h / shape) : box.w;
      h = boxShape > shape ? whole(box.w * shape) : box.h;
    }
  }
  return { x: whole((box.w - w) / 2), y: whole((box.h - h) / 2), w, h };
}

/** TikTok offers to turn the phone for a video that is wide, and long enough to be worth it. */
export const showsFullScreen = ({ aspect, seconds }: { aspect: number; seconds: number }) => aspect > 1 && seconds > 30;
