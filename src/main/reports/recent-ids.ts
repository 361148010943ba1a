const KEPT = 100;

/** What has ended lately: late reports of it are not to start it again. */
export function recentIds() {
  let ids: readonly string[] = [];
  return {
    add: (id: string) => {
      ids = [...ids, id].slice(-KEPT);
    },
    has: (id: string) => ids.includes(id),
  };
}
