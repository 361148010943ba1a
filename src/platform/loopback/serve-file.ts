import { open, stat } from 'node:fs/promises';
import { Readable } from 'node:stream';
import { byteRange } from './byte-range.ts';
import { contentTypeOf } from './content-type.ts';

/** Answers a request with a file, or the part of it that the request asks for; 404 when it can't be read. */
export async function serveFile(path: string, request: Request): Promise<Response> {
  try {
    const stats = await stat(path);
    if (!stats.isFile()) return new Response(null, { status: 404 });
    const { size } = stats;
    const range = byteRange(request.headers.get('range'), size);
    if (range === 'outside') {
      return new Response(null, { status: 416, headers: { 'Content-Range': `bytes */${size}` } });
    }
    const { start, end } = range ?? { start: 0, end: size - 1 };
    const headers = new Headers({
      'Content-Type': contentTypeOf(path),
      'Accept-Ranges': 'bytes',
      'Access-Control-Allow-Origin': '*',
      'Content-Length': String(end - start + 1),
    });
    if (range) headers.set('Content-Range', `bytes ${start}-${end}/${size}`);
    if (size === 0) return new Response(null, { headers });
    const file = await open(path);
    const body = Readable.toWeb(file.createReadStream({ start, end })) as ReadableStream;
    return new Response(body, { status: range ? 206 : 200, headers });
  } catch {
    return new Response(null, { status: 404 });
  }
}
