/** Which caption is typed in the list of captions. */
export interface CaptionFacts {
  /** The list is to put the keyboard on this one; each wish is a record of its own. */
  captionFocus: { readonly id: string; readonly selectAll: boolean } | null;
  /** A caption that was just added, and is still typed for the first time. */
  newCaptionId: string | null;
}

export const CAPTIONS: CaptionFacts = { captionFocus: null, newCaptionId: null };
