import type { PhoneModel } from '../geometry/phones.ts';

/** The iPhone's bar of tabs, which floats over the video like a pane of glass. */
export const reelsGlass = ({ W, H }: PhoneModel) => ({
  x: (W - 301.3) / 2,
  y: H - 52 - 50.67 / 2,
  w: 301.3,
  h: 50.67,
});
