import type { Message } from '../../../shared/words/message.ts';
import { Dropdown } from '../../widgets/dropdown.tsx';
import { SettingRow } from '../rows/setting-row.tsx';

interface MachineRowToComeProps {
  label: string;
  also?: Message;
  /** What is set now. */
  choice: string;
}

/** Keeps the place of a row until this computer's facts are known. */
export const MachineRowToCome = ({ label, also, choice }: MachineRowToComeProps) => (
  <SettingRow label={label} detail={<span aria-hidden>{'\u00A0'}</span>} also={also}>
    <Dropdown label={label} placeholder={choice} value={null} options={[]} onChange={() => {}} disabled />
  </SettingRow>
);
