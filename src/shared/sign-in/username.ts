export const USERNAME_MAX = 24;
const PATTERN = /^[A-Za-z0-9_]{3,24}$/;
/** Nobody should be able to pass for the people behind Strovia. */
const RESERVED = [
  'admin',
  'administrator',
  'help',
  'mod',
  'moderator',
  'moderators',
  'official',
  'owner',
  'root',
  'staff',
  'support',
  'system',
  'team',
];

/** The form that is compared when a username must be the only one. */
export const usernameKey = (username: string) => username.toLowerCase();

export function isReservedUsername(username: string): boolean {
  const key = usernameKey(username);
  return RESERVED.includes(key) || key.replaceAll('_', '').includes('strovia');
}

/** What was typed, without the blanks and the "@" that people put around a name. */
export const typedUsername = (text: string) => text.trim().replace(/^@/, '');

/** The username that a value stands for, or null when it cannot be one. */
export function cleanUsername(value: unknown): string | null {
  if (typeof value !== 'string' || value.length > 64) return null;
  const username = typedUsername(value);
  return PATTERN.test(username) && !isReservedUsername(username) ? username : null;
}
