/** Measures how many frames a second the display under the page shows, by the usual time between two of them. */
export const MEASURE_FRAME_RATE = `new Promise((answer) => {
  const times = [];
  const count = (time) => {
    times.push(time);
    if (times.length <= 30) return requestAnimationFrame(count);
    const waits = times.slice(1).map((time, place) => time - times[place]).sort((a, b) => a - b);
    answer(1000 / waits[15]);
  };
  requestAnimationFrame(count);
})`;
