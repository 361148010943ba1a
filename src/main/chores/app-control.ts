import { win32 } from 'node:path';
import { settingsEnvironment } from '../dev-settings.ts';
import { runTool } from '../tools/run-tool.ts';

const POLICY = 'HKLM\\SYSTEM\\CurrentControlSet\\Control\\CI\\Policy';
const VALUE = 'VerifiedAndReputablePolicyState';
const STATES = ['off', 'on', 'evaluation'] as const;

type AppControlState = (typeof STATES)[number];

/** Whether Windows' Smart App Control may keep tools from starting; null when it doesn't say. */
export async function smartAppControlState(): Promise<AppControlState | null> {
  if (process.platform !== 'win32') return null;
  const reg = win32.join(settingsEnvironment().SystemRoot || 'C:\\Windows', 'System32', 'reg.exe');
  try {
    const { code, stdout } = await runTool(reg, ['query', POLICY, '/v', VALUE], { timeoutMs: 5000 });
    return code === 0 ? readAppControlState(stdout) : null;
  } catch (error) {
    console.warn("[app-control] couldn't read Smart App Control's state:", error);
    return null;
  }
}

export function readAppControlState(answer: string): AppControlState | null {
  const [, number = ''] = new RegExp(`${VALUE}\\s+REG_DWORD\\s+0x([0-9a-f]+)`, 'i').exec(answer) ?? [];
  return STATES[Number.parseInt(number, 16)] ?? null;
}
