import { spawn } from 'node:child_process';
import { once } from 'node:events';
import { mkdtempSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import dbus, { type Message } from 'dbus-next';

/** Answers a call with a signature and values, or with the name of an error. */
export type StandInAnswer = readonly [signature: string, ...body: unknown[]] | string;

/** Unlike the usual one, it starts none of the services that are installed on this machine. */
const CONFIG = `<busconfig>
  <type>session</type>
  <listen>unix:tmpdir=${tmpdir()}</listen>
  <auth>EXTERNAL</auth>
  <policy context="default"><allow send_destination="*" eavesdrop="true"/><allow eavesdrop="true"/><allow own="*"/></policy>
</busconfig>`;

/** For tests: a message bus of their own, on which they play the desktop's services. */
export async function startStandInBus() {
  const folder = mkdtempSync(join(tmpdir(), 'bus-'));
  writeFileSync(join(folder, 'config'), CONFIG);
  const daemon = spawn('dbus-daemon', [`--config-file=${join(folder, 'config')}`, '--nofork', '--print-address'], {
    stdio: ['ignore', 'pipe', 'ignore'],
  });
  // Also after a test that failed half-way.
  process.once('exit', () => daemon.kill());
  const [address] = (await once(daemon.stdout, 'data')) as [Buffer];
  process.env.DBUS_SESSION_BUS_ADDRESS = String(address).trim();
  process.env.DBUS_SYSTEM_BUS_ADDRESS = String(address).trim();
  const bus = dbus.sessionBus();
  await once(bus, 'connect');
  bus.on('error', () => {});
  return {
    async serve(name: string, answer: (call: Message) => StandInAnswer | undefined) {
      await bus.requestName(name, 0);
      bus.addMethodHandler((call: Message) => {
        const given = answer(call);
        if (given === undefined) return false;
        if (typeof given === 'string') {
          // The library's types have the first argument wrong.
          bus.send(dbus.Message.newError(call as unknown as string, given));
        } else {
          const [signature, ...body] = given;
          bus.send(dbus.Message.newMethodReturn(call, signature, body));
        }
        return true;
      });
    },
    withdraw: (name: string) => bus.releaseName(name),
    signal(path: string, face: string, member: string, signature: string, ...body: unknown[]) {
      bus.send(dbus.Message.newSignal(path, face, member, signature, body));
    },
    async stop() {
      bus.disconnect();
      daemon.kill();
      await once(daemon, 'exit');
      rmSync(folder, { recursive: true });
    },
  };
}
