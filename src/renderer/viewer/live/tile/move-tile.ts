import { changeSession, session } from '../session/session.ts';

/** Two tiles change places. */
export function swapTiles(one: string, other: string) {
  const streamerIds = session.current().streamerIds.map((id) => (id === one ? other : id === other ? one : id));
  changeSession({ streamerIds });
}

/** By keyboard: the tile and its neighbour change places. */
export function moveTile(streamerId: string, step: number) {
  const { streamerIds } = session.current();
  const neighbour = streamerIds[streamerIds.indexOf(streamerId) + step];
  if (neighbour) swapTiles(streamerId, neighbour);
}
