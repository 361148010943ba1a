/** Why a stream can't be opened, as far as it is nobody's failure. */
export type StreamRefusal = 'not-found' | 'offline' | 'no-streamlink';

export type OpenStreamResult =
  | {
      readonly ok: true;
      readonly id: string;
      /** `strovia-hls://live/<id>/<generation>/<quality>.m3u8` */
      readonly url: string;
    }
  | { readonly ok: false; readonly reason: StreamRefusal };

/** The same stream in another quality, while the old one plays on. */
export type PreparedQuality =
  { readonly ok: true; readonly url: string; readonly gen: number } | { readonly ok: false };
