import type { Project } from '../../shared/project/document.ts';
import { stillImages } from '../text/drawn-images.ts';

/** Until the main process knows of it. */
let sending: Promise<void> | undefined;

/** Has an edit kept as it looks at one moment, while whoever leaves it goes on. */
export function keepFrame(project: Project, seconds: number) {
  sending = stillImages(project, seconds)
    .then((images) => strovia.saveEditorFrame(project, images, seconds))
    .catch((error) => console.error("[overlay preview] the Editor's frame couldn't be kept", error));
}

/** The frame that was kept last, or one of the sample. */
export async function previewFrame() {
  await sending;
  return strovia.overlayPreviewFrame();
}
