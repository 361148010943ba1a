import { readdir, readFile } from 'node:fs/promises';
import { runProgram } from './run-program.ts';

interface RunningProcess {
  readonly pid: number;
  readonly parent: number;
  readonly cpuSeconds: number;
  readonly memoryBytes: number;
  readonly command: string;
}

interface ProcessLoad {
  /** Since the reading before; above 100 when several processors work for it. */
  readonly cpuPercent: number;
  readonly memoryBytes: number;
}

export interface ProcessLoads {
  /** The processes that run pages. */
  readonly page: ProcessLoad;
  readonly graphics: ProcessLoad;
}

/** Measures the browser's processes below `root`; each call tells of the time since the one before. */
export function processMeter(root = process.pid): () => Promise<ProcessLoads> {
  let before = new Map<number, number>();
  let measuredAt = performance.now();
  return async () => {
    const own = descendants(await runningProcesses(), root);
    const seconds = (performance.now() - measuredAt) / 1000;
    const load = (type: string): ProcessLoad => {
      const processes = own.filter(({ command }) => command.includes(`--type=${type}`));
      const worked = processes.map(({ pid, cpuSeconds }) => cpuSeconds - (before.get(pid) ?? 0));
      return {
        cpuPercent: (sum(worked) / seconds) * 100,
        memoryBytes: sum(processes.map(({ memoryBytes }) => memoryBytes)),
      };
    };
    const loads = { page: load('renderer'), graphics: load('gpu-process') };
    before = new Map(own.map(({ pid, cpuSeconds }) => [pid, cpuSeconds]));
    measuredAt = performance.now();
    return loads;
  };
}

const sum = (values: readonly number[]) => values.reduce((total, value) => total + value, 0);

function descendants(processes: readonly RunningProcess[], root: number): RunningProcess[] {
  const children = processes.filter(({ parent }) => parent === root);
  return children.flatMap((child) => [child, ...descendants(processes, child.pid)]);
}

async function runningProcesses(): Promise<RunningProcess[]> {
  if (process.platform === 'linux') return processesOfLinux();
  if (process.platform !== 'darwin') throw new Error('the loads of processes are not available on this system');
  return processesOfMac(await runProgram(['/bin/ps', '-axwwo', 'pid=,ppid=,rss=,time=,command=']));
}

/** The kernel counts processor time in hundredths of a second, whatever its own clock does. */
const TICKS_PER_SECOND = 100;

async function processesOfLinux(): Promise<RunningProcess[]> {
  const pids = (await readdir('/proc')).filter((name) => /^\d+$/.test(name));
  const processes = await Promise.all(
    pids.map(async (pid) => {
      try {
        const fact = (name: string) => readFile(`/proc/${pid}/${name}`, 'utf8');
        const [stat, status, command] = await Promise.all([fact('stat'), fact('status'), fact('cmdline')]);
        // The program's name comes in brackets and may hold brackets and blanks itself.
        const fields = stat.slice(stat.lastIndexOf(')') + 2).split(' ');
        const memory = Number(/^VmRSS:\s+(\d+) kB/m.exec(status)?.[1] ?? 0) * 1024;
        const cpuSeconds = (Number(fields[11]) + Number(fields[12])) / TICKS_PER_SECOND;
        return [{ pid: Number(pid), parent: Number(fields[1]), cpuSeconds, memoryBytes: memory, command }];
      } catch {
        return [];
      }
    }),
  );
  return processes.flat();
}

/** Lines such as ` 501   1  20480   1:02.50 /Applications/…`, times with hours and days where there are any. */
export function processesOfMac(answer: string): RunningProcess[] {
  return [...answer.matchAll(/^\s*(\d+)\s+(\d+)\s+(\d+)\s+([\d:.-]+)\s+(.*)$/gm)].map(
    ([, pid, parent, kilobytes, time = '', command = '']) => ({
      pid: Number(pid),
      parent: Number(parent),
      memoryBytes: Number(kilobytes) * 1024,
      cpuSeconds: time.split(/[:-]/).reduce((seconds, part) => seconds * 60 + Number(part), 0),
      command,
    }),
  );
}
