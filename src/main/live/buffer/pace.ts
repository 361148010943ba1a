/** Whether the line keeps up with a recording, and which quality it should take. Times are in ms. */

/** So many segments in a row tell how fast the line is. */
const WATCHED = 5;
const ROOM_BEFORE_RISE = 60_000;
const LONGEST_WAIT = 16 * ROOM_BEFORE_RISE;
/** The next quality can be twice as much. */
const ROOM_SHARE = 0.4;
/** Streams share one line: after a change of one, the others first see what it brought. */
const SETTLE = 10_000;

let lastChange = Number.NEGATIVE_INFINITY;

export function createPace(now = () => performance.now()) {
  /** How many qualities below the best. */
  let lowered = 0;
  let struggling = false;
  let fetches: { took: number; lasts: number }[] = [];
  let roomSince: number | null = null;
  let wait = ROOM_BEFORE_RISE;
  let risenAt = Number.NEGATIVE_INFINITY;

  function change(by: 1 | -1) {
    const riseFailed = by > 0 && now() - risenAt < ROOM_BEFORE_RISE;
    if (by > 0) wait = riseFailed ? Math.min(2 * wait, LONGEST_WAIT) : ROOM_BEFORE_RISE;
    if (by < 0) risenAt = now();
    lowered += by;
    lastChange = now();
    fetches = [];
    roomSince = null;
  }

  return {
    get lowered() {
      return lowered;
    },
    /** Even the lowest quality comes too slowly. */
    get struggling() {
      return struggling;
    },
    /** Told of every segment: how long fetching it took, how long it lasts, and how many qualities there are. */
    fetched(took: number, lasts: number, qualities: number) {
      fetches = [...fetches, { took, lasts }].slice(-WATCHED);
      if (fetches.length < WATCHED) return;
      const share = sum(fetches.map((fetch) => fetch.took)) / sum(fetches.map((fetch) => fetch.lasts));
      const isLowest = lowered >= qualities - 1;
      struggling = share > 1 && isLowest;
      roomSince = share < ROOM_SHARE ? (roomSince ?? now()) : null;
      if (now() - lastChange < SETTLE) return;
      if (share > 1 && !isLowest) change(1);
      else if (lowered > 0 && roomSince !== null && now() - roomSince >= wait) change(-1);
    },
  };
}

const sum = (values: readonly number[]) => values.reduce((total, value) => total + value, 0);
