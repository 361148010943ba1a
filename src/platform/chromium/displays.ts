import type { Session } from './protocol.ts';

/** A rectangle in screen points. */
export interface Bounds {
  readonly x: number;
  readonly y: number;
  readonly width: number;
  readonly height: number;
}

export interface Display {
  readonly bounds: Bounds;
  /** The display without panels and task bars. */
  readonly workArea: Bounds;
  readonly scale: number;
  readonly primary: boolean;
}

export async function readDisplays(session: Session): Promise<Display[]> {
  const { screenInfos } = await session.send('Emulation.getScreenInfos');
  return screenInfos.map((screen) => ({
    bounds: { x: screen.left, y: screen.top, width: screen.width, height: screen.height },
    workArea: { x: screen.availLeft, y: screen.availTop, width: screen.availWidth, height: screen.availHeight },
    scale: screen.devicePixelRatio,
    primary: screen.isPrimary,
  }));
}
