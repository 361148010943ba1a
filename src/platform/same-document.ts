/** Whether two addresses name the same document: their query and what follows the "#" don't count. */
export function sameDocument(one: string, other: string): boolean {
  if (!URL.canParse(one) || !URL.canParse(other)) return false;
  const [a, b] = [new URL(one), new URL(other)];
  for (const address of [a, b]) {
    address.search = '';
    address.hash = '';
  }
  return a.href === b.href;
}
