import { useEffect, useState } from 'react';

/** A picture once it has loaded, for exactly this address. */
export function usePicture(address: string | null | undefined): HTMLImageElement | undefined {
  const [loaded, setLoaded] = useState<{ address: string; image: HTMLImageElement }>();
  useEffect(() => {
    if (!address) return;
    let gone = false;
    const image = new Image();
    image.src = address;
    // A broken picture is drawn like none.
    image.decode().then(
      () => !gone && setLoaded({ address, image }),
      () => {},
    );
    return () => {
      gone = true;
    };
  }, [address]);
  return loaded && loaded.address === address ? loaded.image : undefined;
}
