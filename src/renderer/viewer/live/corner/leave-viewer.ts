import { pipPlace } from '../../pip-place.ts';
import { foremost, letGo, openStreams } from '../streams/open-streams.ts';
import { inOwnWindow } from '../streams/own-window.ts';

/** One stream goes on in the corner of the other screens, where the user wants that; the others are let go. */
export function leaveViewer(cornerOn: boolean) {
  const stays = cornerOn && pipPlace(location.hash) === 'corner' ? foremost() : undefined;
  for (const stream of openStreams.current()) {
    if (stream !== stays && stream !== inOwnWindow.current()) letGo(stream);
  }
}
