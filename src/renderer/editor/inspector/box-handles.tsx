import './box-handles.css';
import type { PointerEvent } from 'react';
import type { CropHandle } from '../../../shared/project/crop.ts';

/** What a box over a picture is resized by. */
export const BoxHandles = ({ names }: { names: readonly CropHandle[] }) =>
  names.map((name) => <span key={name} className="sv-box-handle" data-handle={name} />);

/** The handle of a box that was pressed; beside them all, a press moves the box. */
export const pressedHandle = ({ target }: PointerEvent) =>
  ((target as HTMLElement).dataset.handle as CropHandle | undefined) ?? 'move';
