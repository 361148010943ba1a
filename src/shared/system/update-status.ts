/** How an update of the application stands. */
export type UpdateStatus =
  | { readonly state: 'none' }
  /** The system's own updates have to install it. */
  | { readonly state: 'available'; readonly version: string }
  | {
      readonly state: 'downloading';
      readonly version: string;
      /** Strovia can't be used before it is installed. */
      readonly required: boolean;
      /** A whole number from 0 to 100. */
      readonly percent: number;
    }
  | { readonly state: 'ready'; readonly version: string; readonly required: boolean };
