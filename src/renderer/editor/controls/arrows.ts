import type { ShapeFade } from '../../../shared/project/shape.ts';

/** Signs of the ways in which something moves or fades. */
export const ARROWS: Partial<Record<ShapeFade, string>> = { left: '←', right: '→', up: '↑', down: '↓' };
