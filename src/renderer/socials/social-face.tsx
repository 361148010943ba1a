import './social-face.css';
import { useEffect, useState } from 'react';
import type { SocialAccount } from '../../shared/accounts/accounts-document.ts';
import { pageAddress } from '../../shared/page-address.ts';
import { SocialMark } from './social-mark.tsx';

/** An account's profile picture with its platform's mark in the corner; the mark alone until there is one. */
export function SocialFace({ social: { platform, handle } }: { social: SocialAccount }) {
  const [picture, setPicture] = useState<string | null>(null);
  useEffect(() => {
    let gone = false;
    setPicture(null);
    strovia.socialAvatar(platform, handle).then(
      (address) => !gone && setPicture(address),
      (error) => console.error('[socials] no picture could be asked for', error),
    );
    return () => {
      gone = true;
    };
  }, [platform, handle]);
  return (
    <span className={picture ? 'sv-social-face pictured' : 'sv-social-face'}>
      {picture && <img src={pageAddress(picture)} alt="" onError={() => setPicture(null)} />}
      <SocialMark platform={platform} />
    </span>
  );
}
