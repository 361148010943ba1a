import { Icon } from '../../../widgets/icon.tsx';
import { useT } from '../../../words/use-t.ts';
import { facecamMessages } from '../../facecams/facecam-messages.ts';

/** Makes the next press on the picture begin a new cam. */
export const DrawButton = ({ isOn, onChange }: { isOn: boolean; onChange: (isOn: boolean) => void }) => (
  <button type="button" className={isOn ? 'sv-chip on' : 'sv-chip'} aria-pressed={isOn} onClick={() => onChange(!isOn)}>
    <Icon name="i-plus" />
    {useT()(facecamMessages.drawCam)}
  </button>
);
