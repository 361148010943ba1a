import type { OverlayApp, OverlayLook } from '../../../shared/settings/overlay-look.ts';

/** An imitated phone, in points. */
export interface PhoneModel {
  readonly id: OverlayLook['phone'];
  readonly W: number;
  readonly H: number;
  /** Height of the status bar. */
  readonly status: number;
  /** Height of the system's strip at the bottom. */
  readonly bottom: number;
  /** Of the screen's corners. */
  readonly radius: number;
}

/** Pixels in a point of the screen on which the apps were measured. */
export const PX = 2.625;
export const px = (pixels: number) => pixels / PX;

/** That screen: the Android phone is it, and the iPhone takes some of its distances over. */
const MEASURED = { width: px(1080), height: px(2400), status: px(136), bottom: 24 };

export const PHONES: Readonly<Record<OverlayLook['phone'], PhoneModel>> = {
  iphone: { id: 'iphone', W: 402, H: 874, status: 62, bottom: 34, radius: 55 },
  android: {
    id: 'android',
    W: MEASURED.width,
    H: MEASURED.height,
    status: MEASURED.status,
    bottom: MEASURED.bottom,
    radius: 30,
  },
};

export const ios = (phone: PhoneModel) => phone.id === 'iphone';

/** These keep a measured position's distance from an edge of what the phone leaves to its apps. */
export const fromRight = (phone: PhoneModel, x: number) => phone.W - (MEASURED.width - x);
export const fromBottom = (phone: PhoneModel, y: number) =>
  phone.H - phone.bottom - (MEASURED.height - MEASURED.bottom - y);
export const fromTop = (phone: PhoneModel, y: number) => phone.status + (y - MEASURED.status);

/** The top of TikTok's menu bar. */
export const tiktokNavTop = (phone: PhoneModel) => phone.H - phone.bottom - (ios(phone) ? 49 : px(129));
/** What TikTok's buttons and texts stand on: the menu bar, or the search suggestion above it. */
export const tiktokBottom = (phone: PhoneModel, hasSearch: boolean) =>
  tiktokNavTop(phone) - (hasSearch ? (ios(phone) ? 36 : px(93)) : 0);
export const shortsTop = (phone: PhoneModel) => (ios(phone) ? 0 : phone.status);
export const shortsBottom = (phone: PhoneModel) => fromBottom(phone, px(2211));
export const reelsTop = shortsTop;
export const reelsBottom = (phone: PhoneModel) => (ios(phone) ? phone.H : phone.H - phone.bottom - 48);

/** The rows of the phone in which an app shows its video. */
export function screenBox(app: OverlayApp, phone: PhoneModel): { top: number; bottom: number } {
  if (app === 'tiktok') return { top: 0, bottom: tiktokNavTop(phone) };
  if (app === 'shorts') return { top: shortsTop(phone), bottom: shortsBottom(phone) };
  return { top: reelsTop(phone), bottom: reelsBottom(phone) };
}

export const reelsBackground = (phone: PhoneModel) => (ios(phone) ? '#000' : '#0c1014');
export const screenBackground = (app: OverlayApp, phone: PhoneModel) =>
  app === 'reels' ? reelsBackground(phone) : '#000';
