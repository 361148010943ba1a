import './social-mark.css';
import { SOCIAL_MARKS, type SocialPlatform } from '../../shared/accounts/social-platforms.ts';
import instagram from './marks/instagram.svg';
import snapchat from './marks/snapchat.svg';
import tiktok from './marks/tiktok.svg';
import x from './marks/x.svg';
import youtube from './marks/youtube.svg';

const PICTURES: Readonly<Record<SocialPlatform, string>> = { tiktok, youtube, instagram, x, snapchat };

/** A platform's mark on its own colour, as large as --mark says. */
export const SocialMark = ({ platform }: { platform: SocialPlatform }) => (
  <span className={`sv-social-mark ${platform}`} title={SOCIAL_MARKS[platform].name}>
    <img src={PICTURES[platform]} alt={SOCIAL_MARKS[platform].name} />
  </span>
);
