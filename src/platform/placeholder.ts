/**
 * Exports nothing, and only counts as a module thereby.
 */
export {};
