import type { SearchHit } from '../search/search-hit.ts';

/** A row that is found only through its place gives way to one that is found by itself. */
export const hitClass = (base: string, hit: SearchHit) => (hit === 'place' ? `${base} by-place` : base);
