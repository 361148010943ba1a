import { useEffect, useState } from 'react';
import type { SocialPlatform } from '../../shared/accounts/social-platforms.ts';

/** What the main process found: null for an account that shows no picture. */
const known = new Map<string, string | null>();

/** The address of an account's profile picture, asked for once in a run; one that couldn't be asked for is asked again. */
export function useSocialAvatar(platform: SocialPlatform | undefined, handle: string | undefined): string | null {
  const key = platform && handle ? `${platform}/${handle.toLowerCase()}` : '';
  const [, setAnswered] = useState('');
  useEffect(() => {
    if (!platform || !handle || known.has(key)) return;
    let gone = false;
    strovia.socialAvatar(platform, handle).then(
      (address) => {
        known.set(key, address);
        if (!gone) setAnswered(key);
      },
      (error) => console.error('[socials] no picture could be asked for', error),
    );
    return () => {
      gone = true;
    };
  }, [platform, handle, key]);
  return known.get(key) ?? null;
}
