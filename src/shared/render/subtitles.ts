import { captionsWrittenIn } from '../captions/caption-languages.ts';
import { captionText } from '../captions/caption-text.ts';
import { captionFace } from '../looks/caption-face.ts';
import type { Project } from '../project/document.ts';
import { byStart } from '../project/order.ts';
import { clipEnd } from '../project/time.ts';
import { captionMotion } from './motion.ts';
import { decimal } from './numbers.ts';
import { OUTPUT_SIZE } from './output.ts';

/** The lengths of caption looks are 300ths of the frame's width. */
const UNITS = 300;

/** The subtitle file that burns in the captions without a picture, as near to their drawn look as it can come. */
export function assCaptions(project: Project, drawnIds: ReadonlySet<string>): string {
  const { width, height } = OUTPUT_SIZE[project.settings.aspect];
  const { captionX, captionY, captionCaps } = project.settings;
  const place = `\\an2\\pos(${Math.round((width * captionX) / 100)},${Math.round((height * captionY) / 100)})`;
  const tags = `{${place}${captionMotion(project.settings)?.tags ?? ''}}`;
  const language = captionsWrittenIn(project);
  const events = project.captions
    .filter(({ id }) => !drawnIds.has(id))
    .toSorted(byStart)
    .map((caption) => {
      const text = captionText(caption.text, captionCaps, language)
        .replace(/[{}\\]/g, '')
        .replace(/\r?\n/g, '\\N');
      return `Dialogue: 0,${assTime(caption.start)},${assTime(clipEnd(caption))},Default,,0,0,0,,${tags}${text}`;
    });
  const style = Object.entries(styleFields(project));
  const lines = [
    '[Script Info]',
    'ScriptType: v4.00+',
    `PlayResX: ${width}`,
    `PlayResY: ${height}`,
    'WrapStyle: 1',
    'ScaledBorderAndShadow: yes',
    // Else FFmpeg 9 takes the colours for those of older videos.
    'YCbCr Matrix: None',
    '',
    '[V4+ Styles]',
    `Format: ${style.map(([name]) => name).join(', ')}`,
    `Style: ${style.map(([, value]) => value).join(',')}`,
    '',
    '[Events]',
    'Format: Layer, Start, End, Style, Name, MarginL, MarginR, MarginV, Effect, Text',
    ...events,
  ];
  return `${lines.join('\n')}\n`;
}

function styleFields({ settings }: Project): Record<string, string | number> {
  const { width, height } = OUTPUT_SIZE[settings.aspect];
  const face = captionFace(settings.captionFont);
  const pixels = (units: number) => decimal((width * units) / UNITS, 1);
  const colour = assColour(settings.captionColor, 1 - settings.captionOpacity);
  const { captionBackground: box, captionStroke: stroke, captionShadow: shadow } = settings;
  let outline = { colour: assColour(settings.captionStrokeColor, 1), size: '0' };
  if (stroke) outline = { colour: assColour(settings.captionStrokeColor), size: pixels(settings.captionStrokeWidth) };
  if (box) {
    const boxColour = assColour(settings.captionBackgroundColor, 1 - settings.captionBackgroundOpacity);
    outline = { colour: boxColour, size: pixels(settings.captionSize * 0.15) };
  }
  return {
    Name: 'Default',
    Fontname: face.ass,
    Fontsize: Math.round(((width * settings.captionSize) / UNITS) * face.linePerEm),
    PrimaryColour: colour,
    SecondaryColour: colour,
    OutlineColour: outline.colour,
    BackColour: assColour('#000000', shadow ? 0.3 : 1),
    Bold: 0,
    Italic: 0,
    Underline: 0,
    StrikeOut: 0,
    ScaleX: 100,
    ScaleY: 100,
    Spacing: pixels(settings.captionLetterSpacing),
    Angle: 0,
    BorderStyle: box ? 3 : 1,
    Outline: outline.size,
    Shadow: shadow ? decimal(Math.max(1, (width * 0.7) / UNITS), 1) : 0,
    Alignment: 2,
    MarginL: Math.round(width * 0.06),
    MarginR: Math.round(width * 0.06),
    MarginV: Math.round(height * 0.07),
    Encoding: 1,
  };
}

/** Blue comes first, and 00 is opaque. */
function assColour(colour: string, transparency = 0): string {
  const alpha = Math.round(transparency * 255)
    .toString(16)
    .padStart(2, '0');
  const [red, green, blue] = [colour.slice(1, 3), colour.slice(3, 5), colour.slice(5, 7)];
  return `&H${alpha}${blue}${green}${red}`.toUpperCase();
}

function assTime(seconds: number): string {
  const total = Math.max(0, Math.round(seconds * 100));
  const two = (value: number) => String(value).padStart(2, '0');
  const [hours, minutes] = [Math.floor(total / 360000), Math.floor((total % 360000) / 6000)];
  return `${hours}:${two(minutes)}:${two(Math.floor((total % 6000) / 100))}.${two(total % 100)}`;
}
