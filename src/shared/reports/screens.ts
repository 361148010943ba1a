/** The screens whose smoothness is measured. */
export const MEASURED_SCREENS = ['home', 'viewer', 'library', 'editor', 'queue', 'settings', 'socials'] as const;
export type MeasuredScreen = (typeof MEASURED_SCREENS)[number];

/** The names under which the page reports what it shows. */
export const VIEW_SCREENS = [...MEASURED_SCREENS, 'updating', 'sign-in', 'choose-username', 'setup'] as const;
export type ViewScreen = (typeof VIEW_SCREENS)[number];

/** The screen that an address names: "#/editor/abc?x=1" is the Editor. */
export function measuredScreen(address: string): MeasuredScreen {
  const [, name] = /#\/?([^/?]*)/.exec(address) ?? [];
  return MEASURED_SCREENS.find((screen) => screen === name) ?? 'home';
}
