import { captionsWrittenIn } from '../../shared/captions/caption-languages.ts';
import type { Caption } from '../../shared/project/caption.ts';
import type { Project } from '../../shared/project/document.ts';
import { ASPECT_RATIO, CAPTION_LOOK_KEYS, type CaptionLook } from '../../shared/project/settings.ts';
import type { TextItem } from '../../shared/project/text-item.ts';
import { captionMotion } from '../../shared/render/motion.ts';
import { finishedLoads } from './finished-loads.ts';
import { layoutCaption } from './layout/caption-layout.ts';
import { canMeasure, textHeightPercent } from './layout/measure-text.ts';
import { UNIT } from './layout/text-layout.ts';

/** How far the captions reach at most around their place, in percent of the frame's width and height. */
export interface CaptionExtent {
  halfWidth: number;
  above: number;
  below: number;
}

/** What keeps graphics on the video but depends on fonts and line breaks, and so is measured only when it is needed. */
interface GraphicMetrics {
  textHeight(text: TextItem): number;
  captionExtent(): CaptionExtent;
  /** Whether the edit changed anything that the captions' size depends on. */
  captionGeometryChanged: boolean;
}

/** Whether each setting changes how large captions are. */
const CHANGES_SIZE: Record<keyof CaptionLook, boolean> = {
  captionSize: true,
  captionFont: true,
  captionCaps: true,
  captionLetterSpacing: true,
  captionPop: true,
  captionBackground: true,
  captionBackgroundPaddingX: true,
  captionBackgroundPaddingY: true,
  captionStroke: true,
  captionStrokeWidth: true,
  captionShadow: true,
  captionShadowBlur: true,
  captionShadowDistance: true,
  captionShadowAngle: false,
  captionShadowColor: false,
  captionShadowOpacity: false,
  captionBackgroundColor: false,
  captionBackgroundJoined: false,
  captionBackgroundOpacity: false,
  captionBackgroundRadius: false,
  captionStrokeColor: false,
  captionColor: false,
  captionOpacity: false,
  captionX: false,
  captionY: false,
  captionCentred: false,
};
const SIZE_SETTINGS = CAPTION_LOOK_KEYS.filter((name) => CHANGES_SIZE[name]);
const layoutKey = ({ settings }: Project) =>
  JSON.stringify([settings.aspect, ...SIZE_SETTINGS.map((name) => settings[name])]);

export function graphicMetrics(next: Project, before: Project): GraphicMetrics {
  const key = layoutKey(next);
  return {
    textHeight: (text) => textHeightPercent(text, next.settings.aspect),
    captionExtent: () => captionExtent(next, key),
    captionGeometryChanged: key !== layoutKey(before) || !sameWords(next.captions, before.captions),
  };
}

const sameWords = (one: readonly Caption[], other: readonly Caption[]) =>
  one === other || (one.length === other.length && one.every(({ text }, index) => text === other[index]?.text));

/** Captions stay the same through most edits. */
let last: { captions: readonly Caption[]; key: string; extent: CaptionExtent } | undefined;

const UNMEASURED = { halfWidth: 44, above: 10, below: 0 };

function captionExtent(project: Project, layout: string): CaptionExtent {
  if (!canMeasure()) return UNMEASURED;
  const { captions, settings } = project;
  const key = `${layout} ${finishedLoads()}`;
  if (last?.captions === captions && last.key === key) return last.extent;

  const language = captionsWrittenIn(project);
  // Some room to spare: letter spacing also counts as tenths of the letters' size.
  const spacings = new Set([
    settings.captionLetterSpacing,
    (settings.captionLetterSpacing * settings.captionSize) / 10,
  ]);
  let [width, height] = [0, 0];
  for (const captionLetterSpacing of spacings) {
    for (const { text } of captions) {
      const { lines, lineHeight } = layoutCaption(text, { ...settings, captionLetterSpacing }, language);
      width = Math.max(width, ...lines.map(({ left, right }) => (right - left) / UNIT));
      height = Math.max(height, (lines.length * lineHeight) / UNIT);
    }
  }

  const { captionBackground: box, captionShadow, captionStroke } = settings;
  const shadow = captionShadow ? settings.captionShadowBlur + settings.captionShadowDistance : 0;
  const around = shadow + (captionStroke && !box ? settings.captionStrokeWidth : 0);
  const [padX, padY] = box ? [settings.captionBackgroundPaddingX, settings.captionBackgroundPaddingY] : [0, 0];
  const peak = captionMotion(settings)?.peak ?? 1;
  // The frame is 300 units wide.
  const [across, down] = [peak / 3, (peak * ASPECT_RATIO[settings.aspect]) / 3];
  const extent = {
    halfWidth: (width / 2 + padX + around) * across,
    above: (height + padY + around) * down,
    below: (padY + around) * down,
  };
  last = { captions, key, extent };
  return extent;
}
