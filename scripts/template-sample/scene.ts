export const SECONDS = 36.6;
export const FRAMES_PER_SECOND = 30;
/** The seconds at which somebody shoots. */
export const SHOTS = [13.75, 13.95, 14.15, 17.2, 20.3, 20.5, 24.2, 27, 27.2, 27.4, 31.2];

interface Scene {
  readonly shots: readonly number[];
  /** How loudly the streamer speaks, frame by frame. */
  readonly loudness: readonly number[];
}

/**
 * Runs in a page, and so holds all that it needs: a simple game, and a streamer's camera at the left edge. Answers how
 * to draw a frame. What happens stays between 31 and 74 % of the width, since upright looks show no more.
 */
export function paintScene({ shots, loudness }: Scene): (frame: number) => string {
  const [width, height] = [1920, 1080];
  const canvas = Object.assign(document.createElement('canvas'), { width, height });
  const pen = canvas.getContext('2d') as CanvasRenderingContext2D;
  const ground = 860;

  const chance = (seed: number) => {
    const value = Math.sin(seed * 127.1 + 11.7) * 43_758.5453;
    return value - Math.floor(value);
  };
  const box = (colour: string | CanvasGradient, x: number, y: number, w: number, h: number) => {
    pen.fillStyle = colour;
    pen.fillRect(x, y, w, h);
  };
  const fill = (colour: string, draw: () => void) => {
    pen.fillStyle = colour;
    pen.beginPath();
    draw();
    pen.fill();
  };
  const line = (colour: string, thickness: number, draw: () => void) => {
    pen.strokeStyle = colour;
    pen.lineWidth = thickness;
    pen.beginPath();
    draw();
    pen.stroke();
  };
  const disc = (colour: string, x: number, y: number, radius: number) =>
    fill(colour, () => pen.arc(x, y, radius, 0, 2 * Math.PI));
  const oval = (colour: string, x: number, y: number, w: number, h: number) =>
    fill(colour, () => pen.ellipse(x, y, w, h, 0, 0, 2 * Math.PI));
  const through = (...points: [x: number, y: number][]) => {
    for (const [index, [x, y]] of points.entries()) index === 0 ? pen.moveTo(x, y) : pen.lineTo(x, y);
  };
  const fade = (toX: number, toY: number, ...stops: [at: number, colour: string][]) => {
    const gradient = pen.createLinearGradient(0, 0, toX, toY);
    for (const [at, colour] of stops) gradient.addColorStop(at, colour);
    return gradient;
  };
  const apart = (x: number, y: number, draw: () => void) => {
    pen.save();
    pen.translate(x, y);
    draw();
    pen.restore();
  };

  interface Houses {
    speed: number;
    base: number;
    colour: string;
    lowest: number;
    highest: number;
    wide: number;
    lit?: string;
  }
  function city(time: number, { speed, base, colour, lowest, highest, wide, lit }: Houses) {
    const passed = time * speed;
    const first = Math.floor(passed / wide) - 1;
    for (let house = first; house < first + width / wide + 3; house += 1) {
      const tall = lowest + (highest - lowest) * chance(house + speed);
      const x = house * wide - passed;
      box(colour, x, base - tall, wide - 6, tall);
      if (!lit) continue;
      for (let floor = 0; floor < tall / 46 - 1; floor += 1) {
        for (let window = 0; window < 3; window += 1) {
          if (chance(house * 31 + floor * 7 + window + speed) <= 0.55) continue;
          box(lit, x + 18 + (window * (wide - 50)) / 3, base - tall + 20 + floor * 46, 16, 22);
        }
      }
    }
  }

  /** Somebody who runs, to the right or to the left, or falls for so many seconds. */
  function runner(x: number, colour: string, time: number, direction: 1 | -1, falling = 0) {
    apart(x, ground - 2, () => {
      pen.scale(direction, 1);
      pen.rotate(-Math.min(1, falling * 4) * 1.45);
      pen.lineCap = 'round';
      pen.lineJoin = 'round';
      const [swing, lift] = [Math.sin(time * 11), Math.cos(time * 11) * 8];
      line(colour, 24, () => {
        through([0, -80], [swing * 34, -40], [swing * 44 - 12 + lift, 0]);
        through([0, -80], [-swing * 34, -40], [-swing * 44 - 12 - lift, 0]);
      });
      line(colour, 40, () => through([0, -84], [8, -138]));
      disc('#f5d0b5', 14, -182, 25);
      fill(colour, () => pen.arc(12, -188, 27, Math.PI, 0));
      line('#e2e8f0', 14, () => through([10, -132], [46, -120], [74, -128]));
      box('#0b1020', 62, -142, 74, 13);
      box('#0b1020', 76, -132, 12, 20);
    });
  }

  function street(time: number) {
    box('#130f2e', -20, ground, width + 40, 260);
    box('#00d5c4', -20, ground, width + 40, 6);
    const passed = (time * 420) % 160;
    for (let x = -160 - passed; x < width + 160; x += 160) {
      fill('#221a4e', () => through([x, ground + 6], [x + 70, ground + 6], [x + 20, 1100], [x - 70, 1100]));
    }
    for (let wall = 0; wall < 9; wall += 1) {
      const x = 1500 + wall * 1100 - time * 420;
      box('#4b3b8f', x, ground - 170, 120, 170);
      box('#6d59c4', x, ground - 170, 120, 14);
    }
  }

  /** What the game tells its player: the score, what is left to shoot with, and a map. */
  function signs(time: number, fired: number, won: number) {
    const shade = 'rgba(10, 8, 30, 0.62)';
    const words = (text: string, size: number, x: number, y: number, align: CanvasTextAlign) => {
      pen.fillStyle = '#fff';
      pen.font = `700 ${size}px Inter, sans-serif`;
      pen.textAlign = align;
      pen.fillText(text, x, y);
    };
    box(shade, 780, 34, 360, 88);
    words(`${12 + won}  :  9`, 54, 960, 98, 'center');
    box(shade, 1480, 950, 400, 90);
    box('#34d399', 1500, 1004, 360 * (0.55 + 0.2 * Math.sin(time * 0.4)), 18);
    words(`${30 - ((fired * 2) % 30)} / 90`, 36, 1500, 992, 'left');
    disc(shade, 1770, 170, 120);
    line('#00d5c4', 4, () => pen.arc(1770, 170, 120, 0, 2 * Math.PI));
    disc('#38bdf8', 1770, 170, 10);
    disc('#f43f5e', 1770 + 60 * Math.cos(time * 0.5), 170 + 60 * Math.sin(time * 0.5), 9);
  }

  function game(time: number) {
    const fired = shots.filter((shot) => shot <= time);
    // Whoever is shot at falls with the last shot of a burst.
    const falls = fired.filter((shot) => !shots.some((other) => other > shot && other - shot < 0.5));
    const sinceShot = time - (fired.at(-1) ?? -9);
    const sinceFall = time - (falls.at(-1) ?? -9);
    const shake = sinceShot < 0.25 ? (1 - sinceShot * 4) * 9 * Math.sin(time * 90) : 0;
    apart(shake, shake * 0.6, () => {
      const sky = fade(0, height, [0, '#1b1646'], [0.55, '#5b2a86'], [0.8, '#f0785a']);
      box(sky, -20, -20, width + 40, height + 40);
      disc('#ffd9a0', 1330, 520, 120);
      city(time, { speed: 22, base: 880, colour: '#3a2465', lowest: 180, highest: 430, wide: 130 });
      city(time, { speed: 60, base: 880, colour: '#241a4d', lowest: 120, highest: 340, wide: 170, lit: '#f6c667' });
      street(time);
      if (sinceFall < 0.9) runner(1500 - sinceFall * 260, '#f43f5e', 0, -1, sinceFall);
      else runner(1560 + Math.sin(time * 0.9) * 70, '#f43f5e', time * 0.7 + falls.length, -1);
      runner(1010, '#38bdf8', time, 1);
      if (sinceShot >= 0.09) return;
      line('#fff3b0', 9, () => through([1150, 722], [1500, 735]));
      disc('#fff3b0', 1160, 722, 34);
    });
    signs(time, fired.length, falls.length);
  }

  function face(time: number, voice: number) {
    const [skin, hair] = ['#e3a581', '#3a241c'];
    box('#c98d6b', -34, 80, 68, 60);
    oval(hair, 0, -22, 100, 106);
    oval(skin, 0, 12, 84, 100);
    fill(hair, () => {
      pen.moveTo(-88, -10);
      pen.quadraticCurveTo(-70, -110, 20, -104);
      pen.quadraticCurveTo(92, -96, 88, -6);
      pen.quadraticCurveTo(60, -60, -10, -56);
      pen.quadraticCurveTo(-60, -54, -88, -10);
    });
    const blinks = time % 3.7 < 0.12 || time % 5.3 < 0.1;
    pen.lineCap = 'round';
    for (const x of [-34, 34]) {
      if (blinks) line('#7a4a35', 5, () => through([x - 14, 6], [x + 14, 6]));
      else {
        oval('#fff', x, 4, 15, 11);
        disc('#2b1a14', x + 6, 5, 8);
      }
      line(hair, 8, () => through([x - 17, -18 - voice * 8], [x + 17, -20 - voice * 8]));
    }
    line('#c07f5f', 6, () => through([2, 12], [9, 36], [-3, 38]));
    oval('#7c2330', 0, 66, 26 - voice * 4, 4 + voice * 24);
    if (voice > 0.25) box('#fff', -15, 66 - voice * 20, 30, 6);
  }

  function headphones() {
    line('#111827', 20, () => pen.arc(0, -4, 104, Math.PI * 1.04, Math.PI * 1.96));
    for (const x of [-122, 86]) fill('#111827', () => pen.roundRect(x, -24, 36, 72, 16));
    for (const x of [-118, 112]) box('#47e5ff', x, 4, 6, 20);
  }

  function room(w: number, h: number) {
    box(fade(w, h, [0, '#31215c'], [1, '#0f2c4d']), 0, 0, w, h);
    box('#ff5fa2', 28, 60, 8, 250);
    box('#47e5ff', w - 60, 40, 8, 210);
    for (const y of [70, 150]) box('#241845', 80, y, 150, 14);
    for (const [index, colour] of ['#f59e0b', '#34d399', '#f472b6', '#60a5fa', '#fde68a'].entries()) {
      const [upper, lower] = [40 + (index % 2) * 8, 34 + (index % 3) * 6];
      box(colour, 90 + index * 26, 70 - upper, 18, upper);
      box(colour, 94 + index * 26, 150 - lower, 16, lower);
    }
    fill('#15131f', () => pen.roundRect(w / 2 - 135, 190, 270, 400, 50));
  }

  function microphone(w: number, h: number) {
    line('#2a2f3a', 16, () => through([w, h - 40], [w - 130, h - 130]));
    fill('#1f2430', () => pen.roundRect(w - 190, h - 190, 80, 96, 34));
    for (let y = h - 172; y < h - 110; y += 18) line('#4b5563', 4, () => through([w - 182, y], [w - 118, y]));
  }

  function camera(time: number, voice: number) {
    const top = Math.round(0.3204 * height);
    const [w, h] = [Math.round(0.2931 * width), Math.round(0.7707 * height) - top];
    const sway = Math.sin(time * 1.3) * 8 + Math.sin(time * 0.37) * 6;
    const nod = Math.sin(time * 2.1) * 3 - voice * 7;
    apart(0, top, () => {
      pen.beginPath();
      pen.rect(0, 0, w, h);
      pen.clip();
      room(w, h);
      const middle = w / 2 + sway * 0.6;
      fill('#e2554f', () => {
        pen.moveTo(w / 2 - 190, h + 10);
        pen.quadraticCurveTo(w / 2 - 180 + sway * 0.4, 350, middle - 50, 338);
        pen.lineTo(middle + 50, 338);
        pen.quadraticCurveTo(w / 2 + 180 + sway * 0.4, 350, w / 2 + 190, h + 10);
      });
      apart(w / 2 + sway, 218 + nod, () => {
        pen.rotate(sway * 0.004);
        face(time, voice);
        headphones();
      });
      microphone(w, h);
    });
    line('#00d5c4', 6, () => pen.rect(-3, top + 3, w, h - 6));
  }

  return (frame) => {
    game(frame / 30);
    camera(frame / 30, loudness[frame] ?? 0);
    return canvas.toDataURL('image/jpeg', 0.97);
  };
}
