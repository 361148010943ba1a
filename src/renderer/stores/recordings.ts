import type { ViewScreen } from '../../shared/reports/screens.ts';
import { appInfo } from './app-info.ts';
import type { RecordingAddress } from './recorder.ts';

/** Recordings of how the interface is used. Only a build whose maker has a place for them makes any. */

let address: RecordingAddress | undefined;
let wanted = false;
let session: { id: string; stop: () => void } | undefined;
let view: { name: ViewScreen; vod: boolean } | undefined;

/** Called once, as the page starts. */
export async function startRecordings() {
  const [{ telemetry, recordingsHost, recordingsKey, installId }, { analytics }] = await Promise.all([
    appInfo(),
    strovia.getSettings(),
  ]);
  if (!telemetry || !recordingsHost || !recordingsKey) return;
  address = { host: recordingsHost, key: recordingsKey, installId };
  await followAnalyticsSwitch(analytics);
}

/** Starts and stops with the user's setting. */
export async function followAnalyticsSwitch(on: boolean) {
  wanted = on;
  if (!on) {
    session?.stop();
    session = undefined;
  }
  if (!on || !address || session) return;
  const { startRecorder } = await import('./recorder.ts');
  if (!wanted || session) return;
  const id = crypto.randomUUID();
  session = { id, stop: startRecorder(address, id) };
  reportView();
}

/** Views count while a recording runs, and carry its id. */
function reportView() {
  if (session && view) strovia.reportView(view.name, session.id, view.vod).catch(() => {});
}

export function showView(name: ViewScreen, vod = false) {
  view = { name, vod };
  reportView();
}
