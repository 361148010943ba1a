import './social-mark.css';
import { SOCIAL_MARKS, type SocialPlatform } from '../../../shared/accounts/social-platforms.ts';
import instagram from './instagram.svg';
import snapchat from './snapchat.svg';
import tiktok from './tiktok.svg';
import x from './x.svg';
import youtube from './youtube.svg';

const PICTURES: Readonly<Record<SocialPlatform, string>> = { tiktok, youtube, instagram, x, snapchat };

/** A platform's mark on its own colour, as large as --mark says. */
export const SocialMark = ({ platform }: { platform: SocialPlatform }) => (
  <span className={`sv-social-mark ${platform}`} title={SOCIAL_MARKS[platform].name}>
    <img src={PICTURES[platform]} alt={SOCIAL_MARKS[platform].name} />
  </span>
);
