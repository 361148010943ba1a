const STEPS = ['welcome', 'twitch', 'streamers', 'socials', 'performance'] as const;
export type Step = (typeof STEPS)[number];

/** An account that brings its streamers and social accounts along has little left to settle. */
export function stepsFor(fromAccount: boolean, hasTwitch: boolean): readonly Step[] {
  if (fromAccount) return ['welcome', 'performance'];
  return hasTwitch ? STEPS.filter((step) => step !== 'twitch') : STEPS;
}
