import type { InferenceSession, Tensor } from 'onnxruntime-web';

/** A network with one input picture, given as planes of numbers. */
export type Network = (planes: Float32Array, shape: readonly number[]) => Promise<InferenceSession.OnnxValueMapType>;

export async function loadNetwork(model: Uint8Array): Promise<Network> {
  const { InferenceSession, Tensor, env } = await import('onnxruntime-web');
  // More threads are hardly faster for pictures this small, and each costs memory.
  env.wasm.numThreads = 1;
  const session = await InferenceSession.create(model, { executionProviders: ['wasm'] });
  const [input] = session.inputNames;
  return (planes, shape) => session.run({ [input]: new Tensor('float32', planes, shape) });
}

export const floatsOf = (output: Tensor) => output.data as Float32Array;
