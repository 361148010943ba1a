/*
 * Turns a project's shapes, texts and captions into PNG pictures, with sizes as percentages of the
 * frame. Fonts and emoji are loaded first, because layouts measured before that could differ. Each
 * item then becomes a waiting task, and the tasks run in small groups. A still picture takes the
 * same path with a project cut down to the items near its time.
 */
import type { DrawnImage } from '../../bridge/channels/render.ts';
import { captionsWrittenIn } from '../../shared/captions/caption-languages.ts';
import type { Project } from '../../shared/project/document.ts';
import { ASPECT_RATIO } from '../../shared/project/settings.ts';
import { clipEnd } from '../../shared/project/time.ts';
import { OUTPUT_SIZE } from '../../shared/render/output.ts';
import { drawCaption } from './drawing/draw-caption.ts';
import { drawShape } from './drawing/draw-shape.ts';
import { drawText } from './drawing/draw-text.ts';
import { countLoad } from './finished-loads.ts';
import { layoutCaption } from './layout/caption-layout.ts';
import { referenceLayout } from './layout/measure-text.ts';
import { REFERENCE_WIDTH } from './layout/text-layout.ts';
import { loadCaption, loadText } from './load-words.ts';

/** Thousands of pictures at once would take gigabytes. */
const AT_ONCE = 8;

/** Draws the texts, shapes and captions of a project for its render, as the stage shows them. */
export async function drawnImages(project: Project): Promise<DrawnImage[]> {
  const { shapes, texts, captions, settings } = project;
  const { width, height } = OUTPUT_SIZE[settings.aspect];
  const language = captionsWrittenIn(project);
  // The frame's height in reference pixels, the unit of the layouts, and so the base for turning
  // their heights into percentages.
  const frameHeight = REFERENCE_WIDTH / ASPECT_RATIO[settings.aspect];
  const percent = (length: number) => (length / frameHeight) * 100;

  await Promise.all([...texts.map(loadText), ...captions.map(({ text }) => loadCaption(text, settings, language))]);
  // The stage may have measured texts a moment before their font was there.
  countLoad();

  // These are functions rather than running promises, so no canvas is made before its group's
  // turn.
  const drawings = [
    ...shapes.map((shape) => async (): Promise<DrawnImage> => {
      const png = await picture((canvas) =>
        drawShape(canvas, shape, (width * shape.w) / 100, (height * shape.h) / 100),
      );
      return { id: shape.id, png, h: shape.h };
    }),
    ...texts.map((text) => async (): Promise<DrawnImage> => {
      const { width: boxWidth, height: boxHeight, overhang } = referenceLayout(text);
      const png = await picture((canvas) => drawText(canvas, text, width));
      // The overhang counts here because the picture includes it; leaving it out would shrink the
      // text when placed.
      const w = ((boxWidth + 2 * overhang) / REFERENCE_WIDTH) * 100;
      return { id: text.id, png, w, h: percent(boxHeight + 2 * overhang) };
    }),
    ...captions.map(({ id, text }) => async (): Promise<DrawnImage> => {
      const layout = layoutCaption(text, settings, language);
      const png = await picture((canvas) => drawCaption(canvas, layout, settings, width));
      // Here below is the share of the frame between the layout's bottom and the lower edge of the
      // picture.
      return { id, png, h: percent(layout.height), below: percent(layout.height - layout.bottom) };
    }),
  ];

  const images: DrawnImage[] = [];
  // Twenty drawings run as 8, 8 and 4. Results keep the order of the list: shapes, texts,
  // captions. One that fails rejects the whole call.
  for (let at = 0; at < drawings.length; at += AT_ONCE) {
    images.push(...(await Promise.all(drawings.slice(at, at + AT_ONCE).map((draw) => draw()))));
  }
  return images;
}

async function picture(draw: (canvas: OffscreenCanvas) => void): Promise<Uint8Array<ArrayBuffer>> {
  // The starting size doesn't matter, as each drawing function sets its own through sizedPen.
  const canvas = new OffscreenCanvas(1, 1);
  draw(canvas);
  const png = await canvas.convertToBlob({ type: 'image/png' });
  return new Uint8Array(await png.arrayBuffer());
}

const NEAR_SECONDS = 0.5;

/** The same for a still picture: only what shows around that time. */
export function stillImages(project: Project, seconds: number): Promise<DrawnImage[]> {
  // For second 10, an item counts if it starts by 10.5 and ends no earlier than 9.5.
  const isNear = (item: { start: number; duration: number }) =>
    item.start <= seconds + NEAR_SECONDS && clipEnd(item) >= seconds - NEAR_SECONDS;
  const { texts, shapes, captions } = project;
  return drawnImages({
    ...project,
    texts: texts.filter(isNear),
    shapes: shapes.filter(isNear),
    captions: captions.filter(isNear),
  });
}
