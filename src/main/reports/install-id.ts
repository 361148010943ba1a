import { randomUUID } from 'node:crypto';
import { readFileSync, writeFileSync } from 'node:fs';
import { inUserData } from '../core/user-data.ts';

/** Tells this copy of the application from all others, and says nothing else about it. */
export function readInstallId(): string {
  const file = inUserData('install-id');
  try {
    const id = readFileSync(file, 'utf8').trim();
    if (/^[0-9a-f-]{36}$/.test(id)) return id;
  } catch {
    // There is none yet.
  }
  const id = randomUUID();
  try {
    writeFileSync(file, id, { mode: 0o600 });
  } catch {
    // Then the next start makes another one.
  }
  return id;
}
