import type { Bridge } from './bridge.ts';

declare global {
  const strovia: Bridge;
}
