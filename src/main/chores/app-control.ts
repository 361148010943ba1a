import { runTool } from '../tools/run-tool.ts';
import { windowsProgram } from '../tools/windows-programs.ts';

const POLICY = 'HKLM\\SYSTEM\\CurrentControlSet\\Control\\CI\\Policy';
const VALUE = 'VerifiedAndReputablePolicyState';
const STATES = ['off', 'on', 'evaluation'] as const;

type AppControlState = (typeof STATES)[number];

/** Whether Windows' Smart App Control may keep tools from starting; null when it doesn't say. */
export async function smartAppControlState(): Promise<AppControlState | null> {
  if (process.platform !== 'win32') return null;
  try {
    const { code, stdout } = await runTool(windowsProgram('reg.exe'), ['query', POLICY, '/v', VALUE], {
      timeoutMs: 5000,
    });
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
