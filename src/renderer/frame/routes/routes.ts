/** Every screen that an address can name. */
const SCREENS = ['home', 'viewer', 'library', 'editor', 'queue', 'settings', 'socials'] as const;
export type Screen = (typeof SCREENS)[number];

/** The screens that exist. An address of any other shows Home, and a link to one goes nowhere. */
const BUILT_SCREENS = ['home', 'viewer', 'editor', 'queue', 'settings', 'socials'] as const satisfies Screen[];
export type BuiltScreen = (typeof BUILT_SCREENS)[number];

export const isBuilt = (screen: Screen): screen is BuiltScreen => (BUILT_SCREENS as readonly Screen[]).includes(screen);

export const hashFor = (screen: Screen) => (screen === 'home' ? '#/' : `#/${screen}`);

export const screenHref = (screen: Screen, parameters: Readonly<Record<string, string>>) =>
  `${hashFor(screen)}?${new URLSearchParams(parameters)}`;

export const hashParam = (hash: string, name: string): string | null =>
  new URLSearchParams(hash.split('?')[1]).get(name);

const namedScreen = (hash: string) => SCREENS.find((screen) => screen === hash.replace(/^#?\/?/, '').split('?')[0]);

export function screenFromHash(hash: string): BuiltScreen {
  const screen = namedScreen(hash);
  return screen && isBuilt(screen) ? screen : 'home';
}

/** The parameter that names what a screen shows. */
const ITEM: Partial<Record<Screen, string>> = { viewer: 'vod', editor: 'clip' };

/** The screen with the item that it shows. Another key is another screen, whatever else the address says. */
export function screenKey(hash: string): string {
  const screen = screenFromHash(hash);
  const parameter = ITEM[screen];
  const item = parameter && hashParam(hash, parameter);
  return item ? `${screen}:${item}` : screen;
}

export function goTo(screen: Screen) {
  location.hash = hashFor(screen);
}
