import { createServer, type IncomingMessage, type ServerResponse } from 'node:http';
import type { AddressInfo } from 'node:net';

/** How the server treats one request: `from` is where the range begins that was asked for. */
export type Treatment = (answer: ServerResponse, file: Buffer, from: number) => void;

const sendRange: Treatment = (answer, file, from) => {
  const headers = { 'content-length': file.length - from };
  if (from === 0) answer.writeHead(200, headers);
  else answer.writeHead(206, { ...headers, 'content-range': `bytes ${from}-${file.length - 1}/${file.length}` });
  answer.end(file.subarray(from));
};

/** Everything that goes wrong on the way, for tests of what is downloaded. */
export const treatments = {
  drop: (answer, file, from) => {
    answer.writeHead(from === 0 ? 200 : 206, { 'content-length': file.length - from });
    answer.write(file.subarray(from, from + Math.ceil((file.length - from) / 2)));
    // What the other side has not read when the connection ends is lost to it.
    setTimeout(() => answer.destroy(), 100);
  },
  stall: (answer, file, from) => {
    answer.writeHead(from === 0 ? 200 : 206, { 'content-length': file.length - from });
    answer.write(file.subarray(from, from + 10));
  },
  ignoreRange: (answer, file) => sendRange(answer, file, 0),
  wrongByte: (answer, file, from) => {
    const wrong = Buffer.from(file);
    wrong[wrong.length - 1] = (wrong.at(-1) ?? 0) ^ 1;
    sendRange(answer, wrong, from);
  },
  short: (answer, file, from) => sendRange(answer, file.subarray(0, -1), from),
  endless: (answer, file) => {
    answer.writeHead(200);
    answer.on('error', () => {});
    const more = () => answer.destroyed || answer.write(file, more);
    more();
  },
  busy: (answer) => answer.writeHead(503).end(),
  gone: (answer) => answer.writeHead(404).end(),
} satisfies Record<string, Treatment>;

/** Serves files by path; each request is treated by the next of `mishaps`, and served well when none is left. */
export async function startStandInDownloads(files: Readonly<Record<string, Buffer>>) {
  const mishaps: Treatment[] = [];
  const requests: string[] = [];
  const server = createServer((request: IncomingMessage, answer) => {
    const { url = '', headers } = request;
    requests.push(headers.range ? `${url} ${headers.range}` : url);
    const file = files[url];
    const from = Number(/^bytes=(\d+)-$/.exec(headers.range ?? '')?.[1] ?? 0);
    const treat = mishaps.shift() ?? sendRange;
    if (file) treat(answer, file, from);
    else answer.writeHead(404).end();
  });
  await new Promise<void>((listening) => server.listen(0, '127.0.0.1', listening));
  return {
    address: `http://127.0.0.1:${(server.address() as AddressInfo).port}`,
    mishaps,
    requests,
    stop() {
      server.closeAllConnections();
      server.close();
    },
  };
}
