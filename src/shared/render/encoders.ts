import type { Encoder } from '../settings/choices.ts';

/** Those worth trying on a platform, in order. */
export function encoderOrder(platform: string): readonly Encoder[] {
  if (platform === 'darwin') return ['h264_videotoolbox', 'libx264'];
  return ['h264_nvenc', 'h264_qsv', 'h264_amf', 'libx264'];
}

const CODEC_ARGS: Record<Encoder, readonly string[]> = {
  libx264: ['-preset', 'veryfast', '-crf', '20', '-pix_fmt', 'yuv420p'],
  h264_nvenc: ['-preset', 'p4', '-rc', 'vbr', '-cq', '21', '-b:v', '0', '-pix_fmt', 'nv12'],
  h264_qsv: ['-preset', 'veryfast', '-global_quality', '21', '-pix_fmt', 'nv12'],
  h264_amf: ['-quality', 'speed', '-rc', 'cqp', '-qp_i', '21', '-qp_p', '21', '-pix_fmt', 'nv12'],
  h264_videotoolbox: ['-q:v', '60', '-pix_fmt', 'nv12'],
};

export function encoderArgs(encoder: Encoder): string[] {
  return ['-c:v', encoder, ...CODEC_ARGS[encoder]];
}
