const HEADER_BYTES = 44;
const SAMPLE_BYTES = 2;

/** The sound of a WAV file, which is always one channel with 16 bits; nothing when the file has none. */
export function wavSamples(file: Uint8Array): Int16Array {
  const view = new DataView(file.buffer, file.byteOffset, file.byteLength);
  for (let at = 12; at + 8 <= file.length; ) {
    const isSound = view.getUint32(at) === 0x64_61_74_61; // "data"
    const size = view.getUint32(at + 4, true);
    if (isSound) return samplesAt(file, at + 8, Math.min(size, file.length - at - 8));
    at += 8 + size + (size % 2);
  }
  return new Int16Array();
}

/** Without a copy, where the processor can read the samples as they lie. */
function samplesAt(file: Uint8Array, at: number, size: number): Int16Array {
  const bytes = file.subarray(at, at + size - (size % SAMPLE_BYTES));
  const aligned = bytes.byteOffset % SAMPLE_BYTES === 0 ? bytes : Uint8Array.from(bytes);
  return new Int16Array(aligned.buffer, aligned.byteOffset, aligned.length / SAMPLE_BYTES);
}

/** A WAV file in pieces, so that an hour of sound is held only once. */
export function wavFile(samples: Int16Array, rate: number, silenceSeconds = 0): Uint8Array[] {
  const silence = new Uint8Array(Math.round(silenceSeconds * rate) * SAMPLE_BYTES);
  const sound = new Uint8Array(samples.buffer, samples.byteOffset, samples.byteLength);
  const size = sound.length + silence.length;
  const header = Buffer.alloc(HEADER_BYTES);
  header.write('RIFF', 0);
  header.writeUInt32LE(HEADER_BYTES - 8 + size, 4);
  header.write('WAVEfmt ', 8);
  header.writeUInt32LE(16, 16);
  header.writeUInt16LE(1, 20); // PCM
  header.writeUInt16LE(1, 22); // one channel
  header.writeUInt32LE(rate, 24);
  header.writeUInt32LE(rate * SAMPLE_BYTES, 28);
  header.writeUInt16LE(SAMPLE_BYTES, 32);
  header.writeUInt16LE(8 * SAMPLE_BYTES, 34);
  header.write('data', 36);
  header.writeUInt32LE(size, 40);
  return [header, sound, silence];
}
