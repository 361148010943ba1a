import type { Encoder } from '../settings/choices.ts';
import type { GpuVendor } from '../system/machine-info.ts';
import { fill, type Message } from '../words/message.ts';
import { encoderMessages } from './encoder-messages.ts';

export const VENDOR_NAMES: Readonly<Record<GpuVendor, string>> = {
  nvidia: 'NVIDIA',
  intel: 'Intel',
  amd: 'AMD',
  apple: 'Apple',
};

const onCard = (vendor: GpuVendor) => fill(encoderMessages.graphicsCard, { vendor: VENDOR_NAMES[vendor] });

export const ENCODER_LABELS: Readonly<Record<Encoder, Message>> = {
  h264_nvenc: onCard('nvidia'),
  h264_qsv: onCard('intel'),
  h264_amf: onCard('amd'),
  h264_videotoolbox: onCard('apple'),
  libx264: encoderMessages.cpu,
};
