import { type CSSProperties, useLayoutEffect, useRef } from 'react';
import { casingLocale } from '../../../../shared/captions/caption-languages.ts';
import { captionFace } from '../../../../shared/looks/caption-face.ts';
import type { Caption } from '../../../../shared/project/caption.ts';
import type { CaptionLook } from '../../../../shared/project/settings.ts';
import { faded } from '../../../text/drawing/pen.ts';
import type { CaptionLayout } from '../../../text/layout/caption-layout.ts';
import { REFERENCE_WIDTH } from '../../../text/layout/text-layout.ts';
import { useT } from '../../../words/use-t.ts';
import { typeCaption } from '../../commands/captions.ts';
import { useEditor } from '../../controller/editor-context.ts';
import { useFrameSize } from '../frame-size.ts';
import { previewMessages } from '../preview-messages.ts';
import { useBlurOnPressAway } from '../typing/press-away.ts';

interface CaptionEditorProps {
  caption: Caption;
  look: CaptionLook;
  layout: CaptionLayout;
  language: string | null;
  onDone: () => void;
}

/** Types in a caption where it stands, in a field that looks like it. */
export function CaptionEditor({ caption, look, layout, language, onDone }: CaptionEditorProps) {
  const t = useT();
  const editor = useEditor();
  const field = useRef<HTMLTextAreaElement>(null);
  const isCancelled = useRef(false);
  const { width } = useFrameSize();
  useBlurOnPressAway(field);
  useLayoutEffect(() => {
    field.current?.focus();
    field.current?.select();
  }, []);

  function finish(typed: string) {
    const words = typed.trim();
    if (!isCancelled.current && words && words !== caption.text) typeCaption(editor, caption.id, words);
    onDone();
  }

  return (
    <textarea
      ref={field}
      data-caption-editor
      dir="auto"
      lang={casingLocale(language)}
      aria-label={t(previewMessages.editCaptionInPreview)}
      spellCheck={false}
      rows={1}
      defaultValue={caption.text}
      // It grows upward from where the last line stands.
      style={{ ...wordsStyle(look, width / 300), bottom: (layout.height - layout.bottom) * (width / REFERENCE_WIDTH) }}
      onPointerDown={(event) => event.stopPropagation()}
      onKeyDown={({ key, shiftKey, nativeEvent, currentTarget }) => {
        // These keys are the input method's.
        if (nativeEvent.isComposing || (key !== 'Escape' && (key !== 'Enter' || shiftKey))) return;
        isCancelled.current = key === 'Escape';
        currentTarget.blur();
      }}
      onBlur={({ target }) => finish(target.value)}
    />
  );
}

/** Near enough to the drawn caption; a unit is 1/300 of the frame's width. */
function wordsStyle(look: CaptionLook, unit: number): CSSProperties {
  const { css, weight, lineHeight } = captionFace(look.captionFont);
  const { captionBackground: box, captionStroke, captionBackgroundPaddingX, captionBackgroundPaddingY } = look;
  const turn = (look.captionShadowAngle * Math.PI) / 180;
  const shadow = [Math.cos(turn), Math.sin(turn)].map((share) => `${share * look.captionShadowDistance * unit}px`);
  return {
    font: `${weight} ${look.captionSize * unit}px/${lineHeight} Twemoji, ${css}`,
    color: faded(look.captionColor, look.captionOpacity),
    letterSpacing: look.captionLetterSpacing * unit,
    textTransform: look.captionCaps ? 'uppercase' : undefined,
    padding: `${captionBackgroundPaddingY * unit}px ${captionBackgroundPaddingX * unit}px`,
    marginBottom: -captionBackgroundPaddingY * unit,
    borderRadius: look.captionBackgroundRadius * unit,
    ...(box && { background: faded(look.captionBackgroundColor, look.captionBackgroundOpacity) }),
    ...(captionStroke &&
      !box && { WebkitTextStroke: `${2 * look.captionStrokeWidth * unit}px ${look.captionStrokeColor}` }),
    ...(look.captionShadow && {
      textShadow: `${shadow.join(' ')} ${look.captionShadowBlur * unit}px ${faded(look.captionShadowColor, look.captionShadowOpacity)}`,
    }),
  };
}
