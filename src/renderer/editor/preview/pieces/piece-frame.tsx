import './piece-frame.css';
import type { CSSProperties, ReactNode } from 'react';
import type { Clip } from '../../../../shared/project/clip.ts';
import type { Media } from '../../../../shared/project/media.ts';
import { useProject } from '../../controller/editor-context.ts';
import type { PictureSpace } from '../../geometry/picture-space.ts';
import { percentRect, pictureStyle } from '../../geometry/picture-style.ts';
import { Backdrop } from './backdrop.tsx';

interface PieceFrameProps {
  /** None over a gap. */
  clip: Clip | undefined;
  media: Media | undefined;
  space: PictureSpace | undefined;
  /** Tells one picture element and its file from another. */
  source: string;
  /** Draws the piece's file with the style it is given. */
  picture: (style: CSSProperties | undefined) => ReactNode;
  /** What lies over the picture. */
  children?: ReactNode;
}

/** A piece of the main track as a whole frame: what fills it, and the picture in its place. */
export function PieceFrame({ clip, media, space, source, picture, children }: PieceFrameProps) {
  const { aspect, fill, fillColor } = useProject().settings;
  const sourceAspect = media && media.width > 0 && media.height > 0 ? media.width / media.height : undefined;
  return (
    <div className="sv-piece" style={{ background: fill === 'color' ? fillColor : '#000' }}>
      <div className="sv-piece-area" style={space && percentRect(space.area)}>
        {fill === 'blur' && media && space && (
          <Backdrop source={source} sourceAspect={sourceAspect} crop={clip?.crop} aspect={aspect} area={space.area} />
        )}
        {picture(space && pictureStyle(space.picture, clip?.crop))}
      </div>
      {children}
    </div>
  );
}
