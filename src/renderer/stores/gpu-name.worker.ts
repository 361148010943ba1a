/** Answers with the name of the graphics card that draws the page, or null, and gives its context up at once. */
function gpuName(): string | null {
  const gl = new OffscreenCanvas(1, 1).getContext('webgl');
  if (!gl) return null;
  const unmasked = gl.getExtension('WEBGL_debug_renderer_info');
  const name: unknown = gl.getParameter(unmasked ? unmasked.UNMASKED_RENDERER_WEBGL : gl.RENDERER);
  gl.getExtension('WEBGL_lose_context')?.loseContext();
  return typeof name === 'string' ? name : null;
}

postMessage(gpuName());
