const EDGE_PX = 10;

/** How far in from each end a block is trimmed rather than moved; a short one keeps a middle to be moved by. */
export const edgeWidth = (width: number) => Math.min(EDGE_PX, width * 0.3);
