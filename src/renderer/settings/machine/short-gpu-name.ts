/** Names that browsers give when no graphics card draws. */
const NO_CARD = /swiftshader|llvmpipe|software|microsoft basic/i;

/** The graphics card's own name in what WebGL says of it, or null when no card draws. */
export function shortGpuName(renderer: string): string | null {
  const inner = /^ANGLE \((.+)\)$/.exec(renderer.trim())?.[1];
  const name = (inner ? (inner.split(', ')[1] ?? inner) : renderer.trim())
    .replace(/\/(PCIe|SSE2).*$/s, '')
    .replace(/\s*\(0x[\da-f]+\)/gi, '')
    .replace(/\s+(Direct3D|vs_\d|OpenGL).*$/is, '')
    .replaceAll('(R)', '')
    .replaceAll('(TM)', '')
    .replace(/^ANGLE Metal Renderer: /, '')
    .replace(/^NVIDIA (GeForce )?/, '')
    .replace(/^AMD (?=Radeon)/, '')
    .replace(/\s{2,}/g, ' ')
    .trim();
  return name && !NO_CARD.test(name) ? name : null;
}
