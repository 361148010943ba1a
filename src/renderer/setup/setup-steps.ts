export const STEPS = ['welcome', 'streamers', 'socials', 'performance'] as const;
export type Step = (typeof STEPS)[number];

/** An account that brings its streamers and social accounts along has little left to settle. */
export const stepsFor = (fromAccount: boolean): readonly Step[] => (fromAccount ? ['welcome', 'performance'] : STEPS);
