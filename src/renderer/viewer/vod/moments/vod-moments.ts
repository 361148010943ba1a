import type { VodCaptureResult } from '../../../../bridge/channels/vods.ts';
import type { VodId, VodKey } from '../../../../shared/links/vod-ids.ts';
import { captureFailed } from '../../../../shared/live/capture.ts';
import type { RememberedMoment } from '../../../../shared/vods/remembered-moments.ts';
import { type FailureReason, failureReason } from '../../../../shared/words/failure.ts';
import { currentClips } from '../../../stores/clips-mirror.ts';
import { type Store, storeOf } from '../../../stores/store.ts';
import { inVodOrder } from './vod-mark.ts';
import { isMovable, momentsToRemember, rememberedBack, type SaveBatch, type VodMoment } from './vod-moment.ts';

const REMEMBER_MS = 300;

type SavedClip = Extract<VodCaptureResult, { ok: true }>;

/** What came of a press on Save; both lists in the VOD's order. */
export interface SaveOutcome {
  readonly saved: readonly SavedClip[];
  readonly frames: readonly string[];
  /** Marks that stay. */
  readonly missed: number;
  /** Why, for the first of them that can say it. */
  readonly failure: FailureReason | null;
}

/**
 * The moments of one VOD. They live on without a screen: a save goes on to its end, and whoever comes back meanwhile finds
 * everything as it is.
 */
export interface VodMoments {
  readonly moments: Store<readonly VodMoment[]>;
  readonly batch: Store<SaveBatch | null>;
  /** Brings back what was remembered; answers how many marks there are from before. */
  restore(): Promise<number>;
  add(mark: Omit<VodMoment, 'id' | 'clipId'>): number;
  change(id: number, change: Partial<Pick<VodMoment, 'start' | 'end' | 'title'>>): void;
  remove(id: number): void;
  /** Gets every mark as a clip, the latest first. Only one save runs at a time. */
  save(vodId: VodId, onSaved: () => void): Promise<SaveOutcome | null>;
  /** Stores them now, for the next start. */
  remember(): void;
}

/** Never used twice on this page, so that a moment can't be taken for one of another VOD. */
let lastId = 0;
const newId = () => {
  lastId += 1;
  return lastId;
};

const opened = new Map<VodKey, VodMoments>();

export function momentsOf(key: VodKey): VodMoments {
  const known = opened.get(key) ?? createMoments(key);
  opened.set(key, known);
  return known;
}

function createMoments(key: VodKey): VodMoments {
  const moments = storeOf<readonly VodMoment[]>([]);
  const batch = storeOf<SaveBatch | null>(null);
  let reading: Promise<readonly RememberedMoment[]> | undefined;
  let isRestored = false;
  let timer: ReturnType<typeof setTimeout> | undefined;

  const remember = () => {
    clearTimeout(timer);
    // What is stored already would be written over.
    if (!isRestored) return;
    strovia
      .rememberVodMoments(key, momentsToRemember(moments.current(), currentClips()?.clips ?? null))
      .catch((error) => console.error('[vod] the moments were not kept', error));
  };
  const emit = (next: readonly VodMoment[]) => {
    moments.emit(next);
    clearTimeout(timer);
    timer = setTimeout(remember, REMEMBER_MS);
  };
  const replace = (id: number, next: (moment: VodMoment) => VodMoment) =>
    emit(moments.current().map((moment) => (moment.id === id ? next(moment) : moment)));
  const marks = () => moments.current().filter(({ clipId }) => !clipId);

  async function restore(): Promise<number> {
    const before = marks().length;
    if (isRestored) return before;
    reading ??= strovia.vodMoments(key);
    const remembered = await reading.finally(() => {
      reading = undefined;
    });
    if (isRestored) return before;
    isRestored = true;
    const back = rememberedBack(remembered, newId);
    emit([...back, ...moments.current()]);
    return back.filter(({ clipId }) => !clipId).length;
  }

  /** Takes a mark for saved. One whose clip the library didn't take can't be followed any further. */
  function keepClipped({ id, title }: VodMoment, clipId: string | undefined) {
    if (clipId === undefined) {
      emit(moments.current().filter((moment) => moment.id !== id));
      return;
    }
    replace(id, (moment) => ({ ...moment, clipId }));
    if (!title.trim()) return;
    strovia.setClipNote([clipId], title).then(
      // From now on the note is the title, whatever becomes of it.
      () => replace(id, (moment) => ({ ...moment, title: '' })),
      (error) => console.error('[vod] a title was not kept', error),
    );
  }

  async function save(vodId: VodId, onSaved: () => void): Promise<SaveOutcome | null> {
    const order = inVodOrder(marks()).reverse();
    if (batch.current() || !order.length) return null;
    const saved: SavedClip[] = [];
    const frames: string[] = [];
    let missed = 0;
    let failure: FailureReason | null = null;
    try {
      for (const [place, { id }] of order.entries()) {
        // It may have been moved since, or removed.
        const mark = moments.current().find((moment) => moment.id === id);
        if (!mark) continue;
        const seconds = mark.end - mark.start;
        const waiting = order.slice(place + 1).map((next) => next.id);
        batch.emit({ n: place + 1, count: order.length, getting: id, seconds, waiting });
        const clip = await strovia
          .captureVod(vodId, mark.end, seconds, mark.level ?? null)
          .catch((error) => ({ ...captureFailed, failure: failureReason(error) }));
        if (!clip.ok) {
          missed += 1;
          failure ??= clip.failure ?? null;
          continue;
        }
        saved.unshift(clip);
        if (mark.frame) frames.unshift(mark.frame);
        keepClipped(moments.current().find((moment) => moment.id === id) ?? mark, clip.clipId);
        onSaved();
        remember();
      }
    } finally {
      batch.emit(null);
    }
    return { saved, frames, missed, failure };
  }

  /** For a press, not a drag: what it did is there also when Strovia quits right after. */
  const emitAtOnce = (next: readonly VodMoment[]) => {
    emit(next);
    remember();
  };

  return {
    moments,
    batch,
    restore,
    add: (mark) => {
      const id = newId();
      emitAtOnce([...moments.current(), { ...mark, id, clipId: null }]);
      return id;
    },
    change: (id, change) =>
      replace(id, (moment) => {
        // Its edge may still be dragged when its turn comes.
        const { start, end } = isMovable(moment, batch.current()) ? { ...moment, ...change } : moment;
        return { ...moment, ...change, start, end };
      }),
    remove: (id) => emitAtOnce(moments.current().filter((moment) => moment.id !== id)),
    save,
    remember,
  };
}
