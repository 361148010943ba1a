import { STRIP } from './pixelate-map.ts';

let address: string | undefined;

/** A picture whose pixels say where they are: red tells the column, green the row. */
export function placesPicture(): string {
  address ??= drawPlaces();
  return address;
}

function drawPlaces(): string {
  const canvas = document.createElement('canvas');
  canvas.width = STRIP;
  canvas.height = STRIP;
  const pixels = new ImageData(STRIP, STRIP);
  for (let y = 0; y < STRIP; y++) {
    for (let x = 0; x < STRIP; x++) pixels.data.set([x, y, 0, 255], (y * STRIP + x) * 4);
  }
  canvas.getContext('2d')?.putImageData(pixels, 0, 0);
  return canvas.toDataURL('image/png');
}

/** Has the picture decoded before the first pixelation asks for it. */
export function warmUpPlaces() {
  new Image().src = placesPicture();
}
