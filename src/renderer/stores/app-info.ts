import { useEffect, useState } from 'react';
import type { AppInfo } from '../../shared/system/app-info.ts';

let asked: Promise<AppInfo> | undefined;
let known: AppInfo | null = null;

/** The facts about the application, which stay the same while it runs: asked once, by whoever needs them first. */
export function appInfo(): Promise<AppInfo> {
  asked ??= strovia.appInfo().then((info) => {
    known = info;
    return info;
  });
  return asked;
}

/** null until they are known. */
export function useAppInfo(): AppInfo | null {
  const [info, setInfo] = useState(known);
  useEffect(() => {
    appInfo().then(setInfo, (error) => console.error("[frame] the application's facts didn't come", error));
  }, []);
  return info;
}
