/*
 * Checks the plain functions that prepare a phone's scene, without drawing anything: where the
 * post's texts come from, which settings have an effect, and what the status bar says. The
 * expected values lean on the defaults too: the default look is an iPhone's, and the default
 * details have no song.
 */
import { expect, test } from 'vitest';
import type { AccountsDocument } from '../../../shared/accounts/accounts-document.ts';
import { DEFAULT_OVERLAY_DETAILS } from '../../../shared/settings/overlay-details.ts';
import { DEFAULT_OVERLAY_LOOK } from '../../../shared/settings/overlay-look.ts';
import { batteryState, phoneClock } from './computer-status.ts';
import { clipAccount, overlayPost } from './post-of-clip.ts';
import { idleSettings, shownDetails } from './shown-details.ts';

const filler = { name: 'Your Name', handle: 'yourname', caption: 'Here' };
const account = { name: 'Clips', handle: 'clips', platform: 'tiktok' } as const;

test('what was never filled in comes from the account, then from the filler; an emptied text stays empty', () => {
  expect(overlayPost(DEFAULT_OVERLAY_DETAILS, account, filler)).toMatchObject({ name: 'Clips', caption: 'Here' });
  expect(overlayPost(DEFAULT_OVERLAY_DETAILS, null, filler)).toMatchObject(filler);
  // An empty name is a choice and stays, since only null or undefined falls through to the
  // account. Of two @ signs just the first is taken off.
  const own = { ...DEFAULT_OVERLAY_DETAILS, name: '', handle: '@@ana' };
  expect(overlayPost(own, account, filler)).toMatchObject({ name: '', handle: '@ana' });
});

// The first group lacks the streamer, and the second has an account only on another platform. The
// third wins and, having no name, takes the handle's. Its account is listed after that of the last
// group, which shows that the order of groups decides and not that of accounts.
test('the first group with the streamer and an account on the platform names the post', () => {
  const group = { templateId: null, namePattern: '', fileNumber: 0 };
  const accounts: AccountsDocument = {
    version: 1,
    streamers: [],
    watchGroups: [],
    groups: [
      { ...group, id: 'other', name: 'Other', streamerIds: ['someone'] },
      { ...group, id: 'without', name: 'Without', streamerIds: ['ana'] },
      { ...group, id: 'unnamed', name: null, streamerIds: ['ana'] },
      { ...group, id: 'later', name: 'Later', streamerIds: ['ana'] },
    ],
    socials: [
      { id: '1', platform: 'youtube', handle: 'wrong', groupId: 'without' },
      { id: '2', platform: 'tiktok', handle: 'later', groupId: 'later' },
      { id: '3', platform: 'tiktok', handle: 'right', groupId: 'unnamed' },
    ],
  };
  expect(clipAccount(accounts, 'ana', 'tiktok')).toEqual({ name: 'right', handle: 'right', platform: 'tiktok' });
  // Reels looks for an Instagram account, and there is none.
  expect(clipAccount(accounts, 'ana', 'reels')).toBeNull();
  expect(clipAccount(accounts, null, 'tiktok')).toBeNull();
});

test("bars never take the widths of the user's own words", () => {
  const own = { ...DEFAULT_OVERLAY_DETAILS, name: 'Ana', likes: 5, song: 'Song', artist: 'Me', verified: true };
  const bars = { ...DEFAULT_OVERLAY_LOOK, text: 'bars' } as const;
  // The name, likes and artist fall back to the defaults, while the song and the seal are among
  // the details that bars keep.
  expect(shownDetails(own, bars)).toEqual({ ...DEFAULT_OVERLAY_DETAILS, song: 'Song', verified: true });
  expect([...idleSettings(bars, own).details]).toEqual(expect.arrayContaining(['name', 'likes', 'artist', 'contains']));
  // Bars keep this detail, and there is a song for it to belong to.
  expect(idleSettings(bars, own).details.has('soundPicture')).toBe(false);
});

test('settings that a phone never shows are idle, and those of a song without one', () => {
  const android = idleSettings({ ...DEFAULT_OVERLAY_LOOK, phone: 'android' }, DEFAULT_OVERLAY_DETAILS);
  // Two of these are never seen on this phone, and the other three need a song.
  expect([...android.details].sort()).toEqual(['artist', 'contains', 'related', 'remixes', 'soundPicture']);
  expect(android.parts).toEqual({ tiktok: ['ring'], shorts: ['related'], reels: ['song'] });
  expect(idleSettings(DEFAULT_OVERLAY_LOOK, DEFAULT_OVERLAY_DETAILS).parts.reels).toEqual(['art', 'audio']);
});

test('the status bar tells the time without the part of the day, and when the battery needs care', () => {
  // Made and formatted in the computer's own time zone, so the result doesn't depend on where the
  // test runs.
  const evening = new Date(2027, 0, 1, 21, 5);
  expect(phoneClock(evening, 'en-US')).toBe('9:05');
  expect(phoneClock(evening, 'fr-FR')).toBe('21:05');
  // Latin digits are asked for, whatever digits the locale would use.
  expect(phoneClock(evening, 'ar-EG')).toBe('9:05');
  // The limit of 20 itself counts as low, charging goes before low, and a full battery is normal
  // even on its charger.
  expect(batteryState({ battery: 20, charging: false })).toBe('low');
  expect(batteryState({ battery: 20, charging: true })).toBe('charging');
  expect(batteryState({ battery: 100, charging: true })).toBe('normal');
});
