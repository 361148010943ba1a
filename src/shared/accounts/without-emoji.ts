/** Pictographs with all that joins and colours them; ©, ® and ™ are plain text to everybody but Unicode. */
const EMOJI =
  /(?![©®™])\p{Extended_Pictographic}|\p{Regional_Indicator}|\p{Emoji_Modifier}|[\u200D\u20E3\uFE0E\uFE0F\u{E0020}-\u{E007F}]/gu;

export const withoutEmoji = (text: string) => text.replace(EMOJI, '');
