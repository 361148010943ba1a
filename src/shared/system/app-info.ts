import type { Language } from '../words/language.ts';

/** What the interface is told about the application that it belongs to. */
export interface AppInfo {
  readonly version: string;
  /** The operating system's word: "win32", "darwin" or "linux". */
  readonly platform: string;
  /** Whether crash reports, usage events and performance reports may run at all. */
  readonly telemetry: boolean;
  readonly installId: string;
  /** Where session recordings go; null when this build sends none. */
  readonly recordingsHost: string | null;
  readonly recordingsKey: string | null;
  readonly signInRequired: boolean;
  /** Where "Get help" leads; null in a build without a community to ask. */
  readonly helpLink: string | null;
  /** Serves channels' profile pictures; null in a build that asks nobody for them. */
  readonly avatarService: string | null;
  /** The language of the system, among those of the interface. */
  readonly systemLanguage: Language;
}
