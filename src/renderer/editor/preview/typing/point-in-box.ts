interface Point {
  x: number;
  y: number;
}

/** A point of the screen within a turned, and perhaps zoomed, element: in percent of its own width and height. */
export function pointInBox(element: HTMLElement, degrees: number, { clientX, clientY }: MouseEvent): Point {
  const [w, h] = [Math.max(1, element.offsetWidth), Math.max(1, element.offsetHeight)];
  const angle = (degrees * Math.PI) / 180;
  const [cos, sin] = [Math.cos(angle), Math.sin(angle)];
  const { left, top, width, height } = element.getBoundingClientRect();
  const scale = width / (w * Math.abs(cos) + h * Math.abs(sin)) || 1;
  const dx = (clientX - left - width / 2) / scale;
  const dy = (clientY - top - height / 2) / scale;
  const x = dx * cos + dy * sin + w / 2;
  const y = dy * cos - dx * sin + h / 2;
  return { x: (x / w) * 100, y: (y / h) * 100 };
}
