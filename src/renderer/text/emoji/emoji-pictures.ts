import { pageAddress } from '../../../shared/page-address.ts';
import { countLoad } from '../finished-loads.ts';
import { splitEmoji } from './split-emoji.ts';

/** One for each emoji that was asked for, with the end of its loading, for as long as the page lives. */
const pictures = new Map<string, { image: HTMLImageElement; settled: Promise<unknown> }>();

function load(address: string) {
  const known = pictures.get(address);
  if (known) return known.settled;
  const image = new Image();
  const settled = new Promise<void>((resolve) => {
    image.onload = () => {
      countLoad();
      resolve();
    };
    image.onerror = () => resolve();
  });
  pictures.set(address, { image, settled });
  image.src = pageAddress(address);
  return settled;
}

/** Settles once every emoji of the text can be drawn; one without a picture leaves its room empty. */
export const loadEmoji = (text: string): Promise<unknown> =>
  Promise.all(splitEmoji(text).map((run) => run.kind === 'emoji' && load(run.picture)));

/** The picture, once it is loaded. */
export function emojiImage(address: string): HTMLImageElement | undefined {
  const image = pictures.get(address)?.image;
  return image?.complete && image.naturalWidth > 0 ? image : undefined;
}
