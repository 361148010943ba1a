import { expect, test } from 'vitest';
import { sampleProject } from '../project/samples.ts';
import { DEFAULT_SETTINGS, type ProjectSettings } from '../project/settings.ts';
import { textMotion } from './motion.ts';
import { assCaptions } from './subtitles.ts';

const captions = [
  { id: 'late', start: 3725.5, duration: 1, text: 'iki\nsatır' },
  { id: 'drawn', start: 1, duration: 1, text: 'drawn' },
  { id: 'early', start: 0, duration: 0.5, text: 'a{b}\\c' },
];

const linesOf = (settings: Partial<ProjectSettings>, kind: string) =>
  assCaptions(
    sampleProject({ settings: { ...DEFAULT_SETTINGS, ...settings }, captions, captionsLanguage: 'tr' }),
    new Set(['drawn']),
  )
    .split('\n')
    .filter((line) => line.startsWith(kind));

test('captions without a picture are written in the look of the drawn ones', () => {
  const tags = '{\\an2\\pos(540,1786)\\fscx70\\fscy70\\t(0,90,\\fscx108\\fscy108)\\t(90,160,\\fscx100\\fscy100)}';
  expect(linesOf({}, 'Dialogue')).toEqual([
    `Dialogue: 0,0:00:00.00,0:00:00.50,Default,,0,0,0,,${tags}ABC`,
    `Dialogue: 0,1:02:05.50,1:02:06.50,Default,,0,0,0,,${tags}İKİ\\NSATIR`,
  ]);
  expect(linesOf({}, 'Style')).toEqual([
    'Style: Default,Bebas Neue,150,&H00FFFFFF,&H00FFFFFF,&H00000000,&HFF000000,0,0,0,0,100,100,0,0,1,10.4,0,2,65,65,134,1',
  ]);
  const boxed = {
    captionBackground: true,
    captionBackgroundColor: '#20c040',
    captionOpacity: 0.5,
    captionShadow: true,
  };
  expect(linesOf({ ...boxed, captionFont: 'My "Font"', captionLetterSpacing: 2 }, 'Style')).toEqual([
    'Style: Default,My Font,138,&H80FFFFFF,&H80FFFFFF,&HA840C020,&H4D000000,0,0,0,0,100,100,7.2,0,3,17.3,2.5,2,65,65,134,1',
  ]);
});

test('the pop is the same curve in the page and in the render', () => {
  const pop = textMotion({ pop: true });
  const scales = [-1, 0, 0.09, 0.125, 0.16, 9].map((seconds) => pop?.scaleAt(seconds));
  expect(scales).toEqual([1, 0.7, 1.08, expect.closeTo(1.04), 1, 1]);
  const expression = 'if(lt(t\\,0.09)\\,0.7+4.222222*(t-0)\\,if(lt(t\\,0.16)\\,1.08-1.142857*(t-0.09)\\,1))';
  expect(pop?.filter).toBe(`scale=w=iw*${expression}:h=ih*${expression}:eval=frame`);
});
