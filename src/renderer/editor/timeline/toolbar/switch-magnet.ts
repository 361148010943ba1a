import type { Editor } from '../../controller/editor.ts';

/** The magnet closes the gaps that are there as it is switched on; that is an edit like any other. */
export function switchMagnet({ set, edit }: Editor, magnet: boolean) {
  set({ magnet });
  // Every edit is packed while the magnet is on, so this one has nothing else to do.
  if (magnet) edit((project) => project);
}
