import { storeOf } from '../../../stores/store.ts';

/** Whose last seconds are being saved, by streamer id; also when the Viewer is left meanwhile. */
export const beingSaved = storeOf<readonly string[]>([]);
