import './preview-image.css';
import type { CSSProperties } from 'react';
import { pageAddress } from '../../../../shared/page-address.ts';
import type { PreviewPicture } from './previews.ts';

interface PreviewImageProps {
  picture: PreviewPicture | null;
  /** In pixels. */
  width: number;
}

/** A small picture of the VOD; an empty box where there is none. */
export function PreviewImage({ picture, width }: PreviewImageProps) {
  if (picture?.kind === 'frame') {
    return <img className="sv-still" src={pageAddress(picture.url)} alt="" draggable={false} />;
  }
  return <span className="sv-still" style={picture ? cellStyle(picture, width) : undefined} />;
}

function cellStyle({ url, column, row, sheet }: PreviewPicture & { kind: 'sheet' }, width: number): CSSProperties {
  const height = (width / sheet.width) * sheet.height;
  return {
    width,
    height,
    backgroundImage: `url(${JSON.stringify(pageAddress(url))})`,
    backgroundSize: `${width * sheet.columns}px ${height * sheet.rows}px`,
    backgroundPosition: `${-width * column}px ${-height * row}px`,
  };
}
