import type { PicturesChange, VodPicture } from '../../../../shared/highlights/vod-pictures.ts';
import type { HighlightsKey, VodId } from '../../../../shared/links/vod-ids.ts';
import { storeOf } from '../../../stores/store.ts';
import { filmWanted, type PicturesByTime } from './film-points.ts';
import type { FilmTile } from './film-source.ts';

const WANTED_AFTER_MS = 150;
/** After so long without any new picture, nobody waits for one. */
const GIVE_UP_MS = 60_000;

interface OwnPictures {
  /** null until they have been asked for. */
  readonly pictures: PicturesByTime | null;
  /** Times that won't come. */
  readonly missed: ReadonlySet<number>;
  /** Times that may still come, but that nobody waits for. */
  readonly givenUp: ReadonlySet<number>;
}

const NOTHING: OwnPictures = { pictures: null, missed: new Set(), givenUp: new Set() };

/** The pictures that this computer takes out of a VOD whose site has none. */
export function followedPictures(vodId: VodId, key: HighlightsKey) {
  const shown = storeOf(NOTHING);
  /** What the main process was told last, and what is wanted by now. */
  let said: readonly number[] = [];
  let next: readonly number[] = [];
  let telling: ReturnType<typeof setTimeout> | undefined;
  let givingUp: ReturnType<typeof setTimeout> | undefined;

  const change = (part: Partial<OwnPictures>) => shown.emit({ ...shown.current(), ...part });
  const add = (pictures: readonly VodPicture[]) =>
    change({
      pictures: new Map([
        ...(shown.current().pictures ?? []),
        ...pictures.map(({ time, url }) => [time, url] as const),
      ]),
    });
  const miss = (times: readonly number[]) => {
    if (times.length) change({ missed: new Set([...shown.current().missed, ...times]) });
  };
  const waitAgain = () => {
    clearTimeout(givingUp);
    givingUp = setTimeout(() => {
      givingUp = undefined;
      change({ givenUp: new Set([...shown.current().givenUp, ...said, ...next]) });
    }, GIVE_UP_MS);
  };
  const receive = (changed: PicturesChange) => {
    if (changed.key !== key) return;
    if (changed.pictures.length) {
      add(changed.pictures);
      if (givingUp !== undefined) waitAgain();
    }
    miss(changed.missed ?? []);
  };
  const isNew = (times: readonly number[]) => times.some((time) => !said.includes(time));

  async function tell() {
    telling = undefined;
    if (!isNew(next)) return;
    const told = next;
    said = told;
    try {
      const missed = await strovia.vodFilmWanted(vodId, [...told]);
      miss(missed);
      if (told.some((time) => !missed.includes(time))) waitAgain();
    } catch (error) {
      console.warn("[highlights] the strip's pictures couldn't be asked", error);
      miss(told);
    }
  }

  return {
    shown,
    /** These tiles are on the screen now. */
    want: (tiles: readonly FilmTile[], duration: number) => {
      const { pictures, missed, givenUp } = shown.current();
      if (!pictures) return;
      next = filmWanted(tiles, pictures, missed, duration);
      if (givingUp === undefined && next.some((time) => !givenUp.has(time))) waitAgain();
      if (telling === undefined && isNew(next)) telling = setTimeout(() => void tell(), WANTED_AFTER_MS);
    },
    follow: () => {
      const stop = strovia.onVodPictures(receive);
      strovia.vodPictures(vodId).then(add, (error) => {
        console.warn("[highlights] pictures couldn't be asked", error);
        add([]);
      });
      return () => {
        stop();
        clearTimeout(telling);
        clearTimeout(givingUp);
        telling = undefined;
        givingUp = undefined;
        // It need take no more of them.
        if (said.length) strovia.vodFilmWanted(vodId, []).catch(() => {});
        said = [];
      };
    },
  };
}
