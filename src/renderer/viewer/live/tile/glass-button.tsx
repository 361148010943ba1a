import { Icon } from '../../../widgets/icon.tsx';

interface GlassButtonProps {
  icon: string;
  hint: string;
  /** Names the stream too, where there are several. */
  label?: string;
  onPress: () => void;
}

/** A small button over a picture. */
export const GlassButton = ({ icon, hint, label = hint, onPress }: GlassButtonProps) => (
  <button type="button" className="btn sv-glass sv-icon sv-small" title={hint} aria-label={label} onClick={onPress}>
    <Icon name={icon} />
  </button>
);
