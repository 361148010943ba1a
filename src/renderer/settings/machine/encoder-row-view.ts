import { ENCODER_LABELS, VENDOR_NAMES } from '../../../shared/render/encoder-names.ts';
import { bestEncoder, type EncoderStatus } from '../../../shared/render/encoder-ranking.ts';
import type { Encoder } from '../../../shared/settings/choices.ts';
import type { GpuVendor, MachineInfo } from '../../../shared/system/machine-info.ts';
import type { Translator } from '../../../shared/words/translator.ts';
import { encoderRowMessages } from './encoder-row-messages.ts';
import { setupRowMessages } from './setup-row-messages.ts';
import { shortGpuName } from './short-gpu-name.ts';

/** The encoders in the order in which they are offered, with the graphics card that each of them needs. */
const ENCODER_ROWS: readonly { encoder: Encoder; vendor?: GpuVendor; platform?: string }[] = [
  { encoder: 'h264_nvenc', vendor: 'nvidia' },
  { encoder: 'h264_qsv', vendor: 'intel' },
  { encoder: 'h264_amf', vendor: 'amd' },
  { encoder: 'h264_videotoolbox', vendor: 'apple', platform: 'darwin' },
  { encoder: 'libx264' },
];

interface EncoderView {
  readonly encoder: Encoder;
  readonly label: string;
  /** What this computer can do with it. */
  readonly meta: string;
  readonly disabled: boolean;
}

/** Every encoder that the platform could have, as far as the measurements have got. */
export function encoderViews(
  { platform, gpuVendors }: Pick<MachineInfo, 'platform' | 'gpuVendors'>,
  gpuRenderer: string | null,
  status: EncoderStatus | null,
  t: Translator,
): EncoderView[] {
  return ENCODER_ROWS.filter((row) => !row.platform || row.platform === platform).map(({ encoder, vendor }) => ({
    encoder,
    label: t(ENCODER_LABELS[encoder]),
    ...(vendor && !gpuVendors.includes(vendor)
      ? { meta: t(encoderRowMessages.noGpu, { vendor: VENDOR_NAMES[vendor] }), disabled: true }
      : measuredView(encoder, vendor ? gpuLabel(vendor, gpuRenderer, t) : null, status, t)),
  }));
}

function gpuLabel(vendor: GpuVendor, renderer: string | null, t: Translator): string {
  const name = renderer?.toLowerCase().includes(vendor) ? shortGpuName(renderer) : null;
  return name ?? t(setupRowMessages.gpuPresent, { vendor: VENDOR_NAMES[vendor] });
}

function measuredView(encoder: Encoder, gpu: string | null, status: EncoderStatus | null, t: Translator) {
  const measurements = status && 'measurements' in status ? status.measurements : null;
  const result = measurements?.results[encoder];
  if (!measurements || !result) {
    const waits = status?.state === 'measuring';
    if (gpu) return { meta: waits ? t(encoderRowMessages.measuringGpu, { gpu }) : gpu, disabled: false };
    return { meta: t(waits ? encoderRowMessages.measuring : encoderRowMessages.everyMachine), disabled: false };
  }
  if (!result.ok) {
    const { notInFfmpeg, notUsable } = encoderRowMessages;
    return { meta: t(result.reason === 'not-in-ffmpeg' ? notInFfmpeg : notUsable), disabled: true };
  }
  const values = { seconds: result.seconds, clip: measurements.clipSeconds };
  const measured = gpu ? t(encoderRowMessages.measuredGpu, { gpu, ...values }) : t(encoderRowMessages.measured, values);
  const isFastest = status?.state === 'done' && bestEncoder(measurements) === encoder;
  return { meta: isFastest ? t(encoderRowMessages.fastest, { measured }) : measured, disabled: false };
}

export const automaticRowMeta = (status: EncoderStatus | null, t: Translator) =>
  t(status?.state === 'no-ffmpeg' ? encoderRowMessages.noFfmpeg : encoderRowMessages.automatic);
