export const AVATAR_GRADIENTS = [
  'linear-gradient(135deg,#f59e0b,#b45309)',
  'linear-gradient(135deg,#ef4444,#7f1d1d)',
  'linear-gradient(135deg,#9146ff,#5b21b6)',
  'linear-gradient(135deg,#38bdf8,#0369a1)',
  'linear-gradient(135deg,#e1306c,#831843)',
] as const;

/** What stands for a streamer without a picture: the name's initial, on a background that stays with the name. */
export function avatarFallback(name: string): { initial: string; background: string } {
  let hash = 0;
  for (const character of name.toLowerCase()) hash = (hash * 31 + (character.codePointAt(0) ?? 0)) % 2 ** 32;
  const [first = '?'] = name.trim();
  return { initial: first.toUpperCase(), background: AVATAR_GRADIENTS[hash % 5] ?? AVATAR_GRADIENTS[0] };
}
