import { z } from 'zod';
import { redactAddresses } from '../../../shared/redact-addresses.ts';
import { runTool, ToolMissingError } from '../../tools/run-tool.ts';
import { waitForTool } from '../../tools/tool-downloads.ts';
import { streamlinkPath } from '../../tools/tool-paths.ts';
import type { RenditionSource } from '../renditions/rendition.ts';
import { tallestFirst } from './choose-quality.ts';

const TOOL_WAIT_MS = 20_000;
const LIMIT_MS = 30_000;
/** Addresses are long, and each quality comes with two. */
const MAX_OUTPUT = 2_000_000;

const AnswerSchema = z.union([
  z.object({ error: z.string() }),
  z.object({
    streams: z.record(
      z.string(),
      z.object({ type: z.string(), url: z.string().optional(), headers: z.record(z.string(), z.string()).optional() }),
    ),
  }),
]);

/** Where a stream plays, by the names of its qualities, the tallest first. */
export type StreamSources = ReadonlyMap<string, RenditionSource>;

type StreamlinkAnswer = { readonly sources: StreamSources } | { readonly error: string };

/** Nobody waits for streamlink for ever: null when it is still on its way. */
export async function askStreamlink(page: string, signal: AbortSignal): Promise<StreamlinkAnswer | null> {
  const patience = AbortSignal.timeout(TOOL_WAIT_MS);
  try {
    await waitForTool('streamlink', AbortSignal.any([signal, patience]));
  } catch (error) {
    signal.throwIfAborted();
    if (patience.aborted) return null;
    throw error;
  }
  try {
    const args = ['--json', '--http-timeout', '10', page];
    const { stdout } = await runTool(streamlinkPath(), args, { timeoutMs: LIMIT_MS, maxOutput: MAX_OUTPUT, signal });
    signal.throwIfAborted();
    return readAnswer(stdout);
  } catch (error) {
    if (error instanceof ToolMissingError && error.isComing) return null;
    throw error;
  }
}

function readAnswer(stdout: string): StreamlinkAnswer {
  // Without an answer it was ended at its time limit, or broke down.
  if (!stdout.includes('{')) return { error: 'streamlink timed out' };
  const answer = AnswerSchema.parse(JSON.parse(stdout.slice(stdout.indexOf('{'))));
  if ('error' in answer) return { error: redactAddresses(answer.error) };
  const sources = Object.entries(answer.streams).flatMap(([name, { type, url, headers = {} }]) => {
    // "best" and "worst" are second names of others.
    if (type !== 'hls' || !url || !/^\d+p\d*$/.test(name)) return [];
    return [[name, { url, headers: usableHeaders(headers) }] as const];
  });
  return { sources: new Map(sources.sort(([left], [right]) => tallestFirst(left, right))) };
}

/** The connection is our own matter. */
const usableHeaders = (headers: Readonly<Record<string, string>>) =>
  Object.fromEntries(Object.entries(headers).filter(([name]) => !/^(connection|accept-encoding)$/i.test(name)));
