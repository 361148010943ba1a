import type { MachineInfo } from '../../shared/system/machine-info.ts';
import { mirror } from './mirror.ts';
import { useStore } from './store.ts';

/** This computer's facts stay the same while the application runs: nothing pushes them. */
const store = mirror<MachineInfo>(
  () => {},
  () => strovia.systemInfo(),
);

export const preloadSystemInfo = store.load;
export const useSystemInfo = () => useStore(store);
