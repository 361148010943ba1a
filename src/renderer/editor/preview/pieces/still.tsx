import { type CSSProperties, useEffect, useRef } from 'react';
import { mediaFileSrc } from '../../../frame/media-address.ts';
import { useEditorState } from '../../controller/editor-context.ts';

interface StillProps {
  mediaId: string;
  style: CSSProperties | undefined;
  /** The picture can be drawn without a delay. */
  onDecoded?: (src: string) => void;
}

/** A picture of the main track. */
export function Still({ mediaId, style, onDecoded }: StillProps) {
  const src = useEditorState(() => mediaFileSrc(mediaId));
  const image = useRef<HTMLImageElement>(null);
  useEffect(() => {
    let isWanted = true;
    image.current?.decode().then(
      () => isWanted && onDecoded?.(src),
      () => {},
    );
    return () => {
      isWanted = false;
    };
  }, [src, onDecoded]);
  return <img ref={image} src={src} alt="" draggable={false} style={style} />;
}
