import './cam-picker.css';
import { useRef, useState } from 'react';
import { Icon } from '../../../widgets/icon.tsx';
import { useT } from '../../../words/use-t.ts';
import { facecamMessages } from '../../facecams/facecam-messages.ts';
import { CamFrame, type CamPicking } from './cam-frame.tsx';
import { DrawButton } from './draw-button.tsx';

interface CamPickerProps extends CamPicking {
  /** The second of the file to show. */
  time: number;
  active: number | null;
  onActive: (index: number | null) => void;
  onExpand: () => void;
}

/** The cams of a facecam on a still of its video, as large as the panel allows. */
export function CamPicker({ time, onExpand, ...picking }: CamPickerProps) {
  const t = useT();
  const frame = useRef<HTMLDivElement>(null);
  const [isDrawing, setDrawing] = useState(false);
  // It stays on its frame while the block's times change.
  const [still] = useState(time);
  return (
    <div className="sv-control sv-cam-picker">
      <CamFrame
        {...picking}
        ref={frame}
        time={still}
        isDrawing={isDrawing}
        onDrawn={() => setDrawing(false)}
        onDoubleClick={onExpand}
      />
      <div>
        <DrawButton isOn={isDrawing} onChange={setDrawing} />
        <button type="button" className="sv-chip" onClick={onExpand}>
          <Icon name="i-expand" />
          {t(facecamMessages.expand)}
        </button>
      </div>
    </div>
  );
}
