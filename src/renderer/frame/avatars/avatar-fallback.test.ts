import { expect, test } from 'vitest';
import { AVATAR_GRADIENTS, avatarFallback } from './avatar-fallback.ts';

test('a name keeps its colour and shows its first character whole', () => {
  expect(avatarFallback('ABC')).toEqual({ initial: 'A', background: AVATAR_GRADIENTS[4] });
  expect(avatarFallback(' 🦊fox').initial).toBe('🦊');
  expect(avatarFallback('  ').initial).toBe('?');
});
