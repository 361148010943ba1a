/*
 * Sends one WAV sound to the running whisper-server as a multipart form and reads the lines it
 * heard from the JSON answer. While the request is open, the output of the server is its sign of
 * life: each piece restarts the stall timer and goes on to the caller. There is one place for a
 * listener, so requests must not overlap.
 */
import { randomUUID } from 'node:crypto';
import { type IncomingMessage, request } from 'node:http';
import { json } from 'node:stream/consumers';
import type { SpokenLanguage } from '../../../shared/project/spoken-languages.ts';
import { stallTimer } from '../../tools/stall-timer.ts';
import { type HeardLine, readAnswer } from '../words/whisper-answer.ts';
import { listenToServer, stopWhisperServer, whisperServer } from './running-server.ts';
import type { WhisperServer } from './whisper-server.ts';

const INFERENCE_FIELDS = {
  response_format: 'verbose_json',
  word_timestamps: 'true',
  temperature: '0',
  max_context: '0',
  // Otherwise it goes through the sound once more, for a list that nobody reads.
  no_language_probabilities: 'true',
};

interface WhisperRequest {
  /** A WAV file in pieces. */
  readonly wav: readonly Uint8Array[];
  readonly language: SpokenLanguage;
  /** A server that prints nothing for so long is stopped. */
  readonly stallMs: number;
  readonly onOutput?: ((text: string) => void) | undefined;
  readonly signal: AbortSignal;
}

/** Has the server hear one sound. */
export async function whisperRequest(
  server: WhisperServer,
  { wav, language, stallMs, onOutput, signal }: WhisperRequest,
): Promise<HeardLine[]> {
  const timer = stallTimer(stallMs, () => {
    console.warn(`[captions] whisper-server said nothing for ${stallMs} ms; stopping it`);
    // By now another server may have taken its place, and that one must not be stopped for the
    // silence of this one.
    if (whisperServer() === server) stopWhisperServer();
  });
  const listen = (text: string) => {
    timer.moved();
    onOutput?.(text);
  };
  listenToServer(listen);
  try {
    // The await has to stay inside the try: without it the timer and the listener would be gone
    // before the answer is there.
    return readAnswer(await postInference(server.address, wav, language, signal));
  } finally {
    timer.stop();
    listenToServer(null);
  }
}

/** Over a connection without time limits: the answer begins only when all is heard. */
async function postInference(
  address: string,
  wav: readonly Uint8Array[],
  language: SpokenLanguage,
  signal: AbortSignal,
): Promise<unknown> {
  // Random, so that it practically can't occur within the sound, where it would end the file
  // early.
  const boundary = `strovia-${randomUUID()}`;
  // The header carries its own quotes, so that the file can add its filename and content type
  // after the name.
  const field = (header: string) => `--${boundary}\r\nContent-Disposition: form-data; name=${header}\r\n\r\n`;
  const fields = Object.entries({ ...INFERENCE_FIELDS, language });
  // The text is turned into Buffers because the sum for Content-Length needs bytes, and the length
  // of a string counts UTF-16 units. The line break after the sound belongs to the boundary that
  // follows.
  const body = [
    Buffer.from(field('"file"; filename="audio.wav"\r\nContent-Type: audio/wav')),
    ...wav,
    Buffer.from(
      `\r\n${fields.map(([name, value]) => `${field(`"${name}"`)}${value}\r\n`).join('')}--${boundary}--\r\n`,
    ),
  ];
  const headers = {
    'Content-Type': `multipart/form-data; boundary=${boundary}`,
    'Content-Length': body.reduce((sum, { length }) => sum + length, 0),
  };
  const answer = await new Promise<IncomingMessage>((resolve, reject) => {
    const post = request(`${address}/inference`, { method: 'POST', headers, agent: false, signal }, resolve);
    // Also needed after the answer has begun: an error without a listener would be thrown as
    // uncaught, while a late reject does nothing.
    post.on('error', reject);
    for (const piece of body) post.write(piece);
    post.end();
  });
  const { statusCode = 0 } = answer;
  if (statusCode < 200 || statusCode > 299) {
    // Nobody reads this body, and unread it would keep the connection open.
    answer.destroy();
    throw new Error(`whisper-server answered ${statusCode}`);
  }
  return json(answer).catch((error) => {
    // A complete answer that fails here is broken JSON, and that error is passed on as it is. An
    // incomplete one means the connection ended early, be it through a crash or an abort.
    if (answer.complete) throw error;
    throw new Error('whisper-server stopped mid-answer', { cause: error });
  });
}
