import { execFileSync } from 'node:child_process';

/** Menus ask for their language dozens of times in a row, and two of the systems need a program to tell it. */
const KEPT_MS = 5000;
let kept: { at: number; languages: string[] } | null = null;

/** The languages that the user chose for the system, the preferred one first: "pt-BR", "en". */
export function preferredLanguages(): string[] {
  if (process.platform === 'linux') return languagesOfEnvironment(process.env);
  if (!kept || performance.now() - kept.at > KEPT_MS) kept = { at: performance.now(), languages: askSystem() };
  return kept.languages;
}

const QUERIES: Partial<Record<string, readonly [string, ...string[]]>> = {
  darwin: ['/usr/bin/defaults', 'read', '-g', 'AppleLanguages'],
  win32: ['reg.exe', 'query', 'HKCU\\Control Panel\\International\\User Profile', '/v', 'Languages'],
};

function askSystem(): string[] {
  const [program, ...args] = QUERIES[process.platform] ?? [];
  if (!program) return [];
  try {
    return languagesInAnswer(execFileSync(program, args, { encoding: 'utf8', timeout: 2000, windowsHide: true }));
  } catch {
    return [];
  }
}

/** macOS answers a list of quoted tags over several lines; Windows one line: `Languages  REG_MULTI_SZ  en-US\0de-DE`. */
export function languagesInAnswer(answer: string): string[] {
  const list = /REG_MULTI_SZ\s+(.*)/.exec(answer)?.[1]?.replaceAll('\\0', ' ') ?? answer;
  return list.match(/\b[A-Za-z]{2,3}(-[A-Za-z0-9]+)*\b/g) ?? [];
}

/** "de_AT.UTF-8" is "de-AT". "C" and "POSIX" stand for no language, and then LANGUAGE counts for nothing either. */
export function languagesOfEnvironment(env: Readonly<Record<string, string | undefined>>): string[] {
  const locale = env.LC_ALL || env.LC_MESSAGES || env.LANG || '';
  if (!isLanguage(locale)) return [];
  const names = [...(env.LANGUAGE ?? '').split(':'), locale].filter(isLanguage);
  return [...new Set(names.map((name) => name.replace(/[.@].*$/, '').replaceAll('_', '-')))];
}

const isLanguage = (locale: string) => /^[A-Za-z]{2,3}([_.@-]|$)/.test(locale);
