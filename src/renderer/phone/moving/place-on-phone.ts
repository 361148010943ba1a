import type { PhoneModel } from '../geometry/phones.ts';
import type { VideoPlacement } from '../geometry/video-rect.ts';

/** A box of the phone's points, as shares of its size. */
export const placeOnPhone = ({ x, y, w, h }: VideoPlacement, { W, H }: PhoneModel) => ({
  left: `${(x / W) * 100}%`,
  top: `${(y / H) * 100}%`,
  width: `${(w / W) * 100}%`,
  height: `${(h / H) * 100}%`,
});
