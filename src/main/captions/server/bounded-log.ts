const PART = 8192;

/** The beginning and the end of a text that may grow without limit. */
export function boundedLog() {
  let head = '';
  let tail = '';
  let dropped = false;
  return {
    add(text: string) {
      const room = PART - head.length;
      head += text.slice(0, room);
      const rest = tail + text.slice(room);
      if (rest.length > PART) dropped = true;
      tail = rest.slice(-PART);
    },
    /** Without the line that was cut. */
    text: () => (dropped ? `${head}\n${tail.slice(tail.indexOf('\n') + 1)}` : head + tail),
  };
}
