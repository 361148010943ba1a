import './social-face.css';
import { useState } from 'react';
import type { SocialAccount } from '../../shared/accounts/accounts-document.ts';
import { pageAddress } from '../../shared/page-address.ts';
import { SocialMark } from '../frame/social-marks/social-mark.tsx';
import { useSocialAvatar } from '../stores/social-avatars.ts';

/** An account's profile picture with its platform's mark in the corner; the mark alone until there is one. */
export function SocialFace({ social: { platform, handle } }: { social: SocialAccount }) {
  const picture = useSocialAvatar(platform, handle);
  const [broken, setBroken] = useState<string | null>(null);
  const isShown = picture !== null && picture !== broken;
  return (
    <span className={isShown ? 'sv-social-face pictured' : 'sv-social-face'}>
      {isShown && <img src={pageAddress(picture)} alt="" onError={() => setBroken(picture)} />}
      <SocialMark platform={platform} />
    </span>
  );
}
