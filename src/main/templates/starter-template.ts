import { FACECAM_BAND } from '../../shared/project/facecam.ts';
import { type Template, TemplateSchema } from '../../shared/templates/template.ts';
import { translate } from '../core/translate.ts';
import { starterTemplateMessages } from './starter-template-messages.ts';

/** The same for every user, so that an account that has thrown it away does not get it once more. */
export const STARTER_TEMPLATE_ID = '5e7a3c1d-9b2f-4c6e-8a41-0d3f7b9e2c58';

const STARTER_LOOK = {
  aspect: '9:16',
  fill: 'blur',
  fillColor: '#000000',
  captionSize: 21,
  captionColor: '#ffffff',
  captionOpacity: 1,
  captionLetterSpacing: 0,
  captionStroke: true,
  captionStrokeColor: '#000000',
  captionStrokeWidth: 1.9,
  captionBackgroundColor: '#000000',
  captionBackgroundOpacity: 0.34,
  captionBackgroundPaddingX: 9,
  captionBackgroundPaddingY: 2.5,
  captionBackgroundRadius: 5.5,
  captionShadow: false,
  captionShadowColor: '#000000',
  captionShadowOpacity: 0.7,
  captionShadowBlur: 14.4,
  captionShadowDistance: 2.1,
  captionShadowAngle: 90,
  captionLength: 'short',
  captionRules: {
    ...{ words: 2, chars: 12, lines: 1, punctuation: true, pauses: true, pause: 0.5, longest: 2, shortest: 0.3 },
  },
  captionOffset: 0,
  captionBackground: false,
  captionBackgroundJoined: true,
  captionY: 75.58891898166011,
  captionX: 50,
  captionCentred: true,
  captionCaps: false,
  captionFont: 'tiktok',
  captionPop: false,
  videoScale: 'fill',
  addCaptions: true,
  autoLoudness: true,
  masterVolume: 1,
};

/** Black on white, and shows the clip's title as soon as there is one. */
const STARTER_TEXT = {
  track: 0,
  x: 50,
  y: 20.794461749160657,
  w: 77.08605938600905,
  rotation: 0,
  opacity: 1,
  size: 21,
  color: '#000000',
  weight: 600,
  align: 'center',
  stroke: false,
  strokeColor: '#ffffff',
  strokeWidth: 1.9,
  background: true,
  backgroundColor: '#ffffff',
  backgroundOpacity: 1,
  backgroundPaddingX: 9,
  backgroundPaddingY: 2.5,
  backgroundRadius: 5.5,
  backgroundJoined: true,
  shadow: false,
  shadowColor: '#000000',
  shadowOpacity: 0.7,
  shadowBlur: 14.4,
  shadowDistance: 2.1,
  shadowAngle: 90,
  letterSpacing: 0,
  lineHeight: 1.18,
  glow: false,
  pop: false,
  maxLines: 3,
  minSize: 18,
  font: 'TikTok Sans',
  caps: false,
  fillsWithNote: true,
};

/** What a new user's clips look like from the start. */
export function buildStarterTemplate(now: number): Template {
  const texts = [
    { item: { ...STARTER_TEXT, text: translate(starterTemplateMessages.caption) }, timing: { whole: true } },
  ];
  const look = { look: STARTER_LOOK, images: [], texts, shapes: [] };
  const withCam = { ...look, layout: 'split', band: FACECAM_BAND.default, places: [] };
  return TemplateSchema.parse({ id: STARTER_TEMPLATE_ID, name: 'TikTok 9:16', updatedAt: now, ...look, withCam });
}
