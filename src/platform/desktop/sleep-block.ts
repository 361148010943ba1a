import { type ChildProcess, spawn } from 'node:child_process';
import { once } from 'node:events';
import { type BusCall, messageBus } from './message-bus.ts';
import { type Command, powershell } from './run-program.ts';

/** Keeping the display awake keeps the system awake too. */
export type SleepBlockKind = 'prevent-display-sleep' | 'prevent-app-suspension';

interface SleepBlockOwner {
  readonly application: string;
  /** Shown by desktops that tell their user what keeps the computer awake. */
  readonly reason: string;
}

/** Keeps the computer awake until the answered function is called or the application ends. */
export async function startSleepBlock(kind: SleepBlockKind, owner: SleepBlockOwner): Promise<() => Promise<void>> {
  const program = blockingProgram(kind, process.platform);
  if (program) return runBlockingProgram(program);
  const bus = await messageBus('session');
  let refusal: unknown;
  for (const { inhibit, release } of desktopServices(kind, owner)) {
    try {
      const [cookie] = await bus.call(inhibit);
      const { destination, path, interface: face } = inhibit;
      return async () => {
        await bus.call({ destination, path, interface: face, member: release, signature: 'u', body: [cookie] });
      };
    } catch (error) {
      refusal = error;
    }
  }
  throw refusal;
}

const SUSPEND = 4;
const IDLE = 8;

/** Desktops of one family know the first service, all others the second. */
function desktopServices(kind: SleepBlockKind, { application, reason }: SleepBlockOwner) {
  const forDisplay = kind === 'prevent-display-sleep';
  const session: BusCall = {
    destination: 'org.gnome.SessionManager',
    path: '/org/gnome/SessionManager',
    interface: 'org.gnome.SessionManager',
    member: 'Inhibit',
    signature: 'susu',
    body: [application, 0, reason, forDisplay ? SUSPEND | IDLE : SUSPEND],
  };
  const common = forDisplay
    ? ['org.freedesktop.ScreenSaver', '/org/freedesktop/ScreenSaver', 'org.freedesktop.ScreenSaver']
    : [
        'org.freedesktop.PowerManagement',
        '/org/freedesktop/PowerManagement/Inhibit',
        'org.freedesktop.PowerManagement.Inhibit',
      ];
  const [destination = '', path = '', face = ''] = common;
  const body = [application, reason];
  return [
    { inhibit: session, release: 'Uninhibit' },
    { inhibit: { destination, path, interface: face, member: 'Inhibit', signature: 'ss', body }, release: 'UnInhibit' },
  ];
}

const CONTINUOUS = 0x80000000;
const SYSTEM_REQUIRED = 1;
const DISPLAY_REQUIRED = 2;

/** Both end by themselves when we do: the one watches our process, the other its standard input. */
function blockingProgram(kind: SleepBlockKind, platform: string): Command | null {
  const forDisplay = kind === 'prevent-display-sleep';
  if (platform === 'darwin') return ['/usr/bin/caffeinate', forDisplay ? '-di' : '-i', '-w', String(process.pid)];
  if (platform !== 'win32') return null;
  const state = CONTINUOUS + SYSTEM_REQUIRED + (forDisplay ? DISPLAY_REQUIRED : 0);
  return powershell(`$kernel = Add-Type -PassThru -Name Kernel -Namespace Power -MemberDefinition '
[DllImport("kernel32.dll")] public static extern uint SetThreadExecutionState(uint state);'
$null = $kernel::SetThreadExecutionState([uint32]${state})
$null = [Console]::In.ReadLine()`);
}

async function runBlockingProgram([program, ...args]: Command): Promise<() => Promise<void>> {
  const child: ChildProcess = spawn(program, args, { stdio: ['pipe', 'ignore', 'ignore'], windowsHide: true });
  await once(child, 'spawn');
  return async () => {
    child.kill();
  };
}
