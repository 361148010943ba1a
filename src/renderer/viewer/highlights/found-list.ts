import type { Highlight } from '../../../shared/highlights/highlight.ts';

/** Lists that were made at other times put the same moment at slightly other places, in seconds. */
const SAME_MOMENT = 0.5;
export const isSameMoment = (one: number, other: number) => Math.abs(one - other) < SAME_MOMENT;

/** The highlights of a VOD in the service's order, and which of them the user has passed over. */
export interface FoundList {
  readonly all: readonly Highlight[];
  readonly shown: readonly Highlight[];
  readonly removed: readonly Highlight[];
}

export function foundList(all: readonly Highlight[], passedOver: readonly number[]): FoundList {
  const isPassedOver = ({ time }: Highlight) => passedOver.some((passed) => isSameMoment(passed, time));
  return { all, shown: all.filter((each) => !isPassedOver(each)), removed: all.filter(isPassedOver) };
}

/** As the rows stand: by where they begin. */
export const inRows = ({ shown }: FoundList): Highlight[] => shown.toSorted((one, other) => one.start - other.start);

/** The nearest one that way in the service's order. */
export function nextShown({ all, shown }: FoundList, from: Highlight, direction: 1 | -1): Highlight | null {
  const way = direction === 1 ? all.slice(all.indexOf(from) + 1) : all.slice(0, all.indexOf(from)).reverse();
  return way.find((each) => shown.includes(each)) ?? null;
}
