/*
 * Gives each overlay app's key its name in plain writing.
 */
import type { OverlayApp } from '../../shared/settings/overlay-look.ts';

export const APP_NAMES: Readonly<Record<OverlayApp, string>> = { tiktok: 'TikTok', shorts: 'Shorts', reels: 'Reels' };
