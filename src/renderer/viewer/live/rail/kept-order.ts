import { SORT_ORDERS, type SortOrder } from '../../../streamers/sort-streamers.ts';

const KEY = 'strovia.viewer.sort';

/** How the user last sorted the list. */
export function keptOrder(): SortOrder {
  try {
    const kept = localStorage.getItem(KEY);
    return SORT_ORDERS.find((order) => order === kept) ?? 'viewers';
  } catch {
    return 'viewers';
  }
}

export function keepOrder(order: SortOrder) {
  try {
    localStorage.setItem(KEY, order);
  } catch {
    // It still holds for as long as the list stands.
  }
}
