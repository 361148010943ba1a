import { placeVideo } from './place-video.ts';

let parking: HTMLElement | undefined;

/** Keeps an element that no screen shows in the page, so that it goes on playing. */
export function parkVideo(element: Element) {
  if (!parking) {
    parking = document.createElement('div');
    parking.hidden = true;
    document.body.append(parking);
  }
  placeVideo(element, parking);
}
