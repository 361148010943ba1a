declare global {
  interface Window {
    /** What the speakers get, as soon as something sounds. */
    speakers?: AnalyserNode;
  }
}

/** Runs in the page before the Editor opens. It hears so many samples at a time. */
export function tapSpeakers(samples: number) {
  const { connect } = AudioNode.prototype;
  AudioNode.prototype.connect = function (this: AudioNode, to: AudioNode, ...rest: number[]) {
    if (to instanceof AudioDestinationNode) {
      window.speakers = new AnalyserNode(to.context, { fftSize: samples });
      Reflect.apply(connect, this, [window.speakers]);
    }
    return Reflect.apply(connect, this, [to, ...rest]);
  } as typeof connect;
}
