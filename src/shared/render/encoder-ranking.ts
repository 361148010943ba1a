import { z } from 'zod';
import { ENCODERS, type Encoder } from '../settings/choices.ts';

const EncoderResultSchema = z.discriminatedUnion('ok', [
  z.object({ ok: z.literal(true), seconds: z.number().gt(0) }),
  z.object({ ok: z.literal(false), reason: z.enum(['not-in-ffmpeg', 'failed']) }),
]);
export type EncoderResult = z.infer<typeof EncoderResultSchema>;

/** How fast this machine's encoders are. */
export const EncoderMeasurementsSchema = z.object({
  version: z.literal(1),
  /** What was measured on; elsewhere the numbers mean nothing. */
  fingerprint: z.string(),
  measuredAt: z.string(),
  /** The length of the test clip. */
  clipSeconds: z.number().gt(0),
  results: z.partialRecord(z.enum(ENCODERS), EncoderResultSchema),
  /** Seconds that real renders took for each second of video, the latest last. */
  real: z.partialRecord(z.enum(ENCODERS), z.array(z.number().gt(0))).exactOptional(),
});
export type EncoderMeasurements = z.infer<typeof EncoderMeasurementsSchema>;
type Results = EncoderMeasurements['results'];
type RealSpeeds = EncoderMeasurements['real'];

export type EncoderStatus =
  { state: 'not-measured' | 'no-ffmpeg' } | { state: 'measuring' | 'done'; measurements: EncoderMeasurements };

/** The encoders that passed the test, fastest first. */
export function rankEncoders(results: Results): Encoder[] {
  const passed = ENCODERS.flatMap((encoder) => {
    const result = results[encoder];
    return result?.ok ? [{ encoder, seconds: result.seconds }] : [];
  });
  return passed.sort((one, other) => one.seconds - other.seconds).map(({ encoder }) => encoder);
}

/** The lower middle of an even count. */
function median(values: readonly number[]): number {
  return values.toSorted((one, other) => one - other)[Math.floor((values.length - 1) / 2)] ?? 0;
}

/** The encoders that real renders have used, fastest first. */
export function rankByRealSpeed(ranked: readonly Encoder[], real: RealSpeeds): { encoder: Encoder; speed: number }[] {
  const used = ranked.flatMap((encoder) => {
    const speeds = real?.[encoder];
    return speeds?.length ? [{ encoder, speed: median(speeds) }] : [];
  });
  return used.sort((one, other) => one.speed - other.speed);
}

/** What real renders showed counts for more than the test. */
export function bestEncoder({ results, real }: EncoderMeasurements): Encoder | null {
  const ranked = rankEncoders(results);
  return rankByRealSpeed(ranked, real)[0]?.encoder ?? ranked[0] ?? null;
}
