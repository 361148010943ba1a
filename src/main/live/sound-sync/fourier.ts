/** A Fourier transform in place, over as many values as a power of two. */
export function transform(real: Float64Array, imaginary: Float64Array) {
  const size = real.length;
  swapToReversed(real, imaginary);
  for (let half = 1; half < size; half *= 2) {
    // The same turns serve every group of this width.
    const cosines = new Float64Array(half);
    const sines = new Float64Array(half);
    for (let k = 0; k < half; k += 1) {
      cosines[k] = Math.cos((Math.PI * k) / half);
      sines[k] = -Math.sin((Math.PI * k) / half);
    }
    for (let start = 0; start < size; start += 2 * half) {
      for (let k = 0; k < half; k += 1) {
        const [upper, lower] = [start + k, start + k + half];
        const [re, im] = [real[lower] as number, imaginary[lower] as number];
        const [cosine, sine] = [cosines[k] as number, sines[k] as number];
        const turnedRe = re * cosine - im * sine;
        const turnedIm = re * sine + im * cosine;
        real[lower] = (real[upper] as number) - turnedRe;
        imaginary[lower] = (imaginary[upper] as number) - turnedIm;
        real[upper] = (real[upper] as number) + turnedRe;
        imaginary[upper] = (imaginary[upper] as number) + turnedIm;
      }
    }
  }
}

/** Puts every value where its place, read backwards in binary, says. */
function swapToReversed(real: Float64Array, imaginary: Float64Array) {
  const size = real.length;
  for (let place = 1, reversed = 0; place < size; place += 1) {
    let bit = size >> 1;
    for (; reversed & bit; bit >>= 1) reversed ^= bit;
    reversed ^= bit;
    if (place >= reversed) continue;
    for (const values of [real, imaginary]) {
      const value = values[place] as number;
      values[place] = values[reversed] as number;
      values[reversed] = value;
    }
  }
}
