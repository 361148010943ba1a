import type { Message } from '../../../shared/words/message.ts';
import { overlayPictureAddress } from '../../phone/scene/use-overlay-scene.ts';
import { commonMessages } from '../../words/common-messages.ts';
import { useT } from '../../words/use-t.ts';
import { Field } from '../rows/field.tsx';
import { overlayMessages } from './overlay-messages.ts';

interface PictureFieldProps {
  label: string;
  also: Message;
  /** Of a song: it is shown as a square. */
  cover?: boolean;
  off?: boolean;
  /** The name of a kept picture. */
  value: string | null;
  onChange: (picture: string | null) => void;
}

export function PictureField({ label, also, cover, off = false, value, onChange }: PictureFieldProps) {
  const t = useT();
  const choose = async () => {
    const picture = await strovia.chooseOverlayPicture().catch((error) => {
      console.error('[overlay preview] no picture could be chosen', error);
      return null;
    });
    if (picture) onChange(picture);
  };
  return (
    <Field find={[label]} also={also} off={off}>
      <fieldset className="sv-overlay-field" aria-label={label}>
        <span className="sv-label">{label}</span>
        <span className="sv-overlay-picture">
          {value && <img className={cover ? 'cover' : undefined} src={overlayPictureAddress(value)} alt="" />}
          <button type="button" className="btn" disabled={off} onClick={choose}>
            {t(overlayMessages.choose)}
          </button>
          {value && (
            <button type="button" className="btn sv-quiet" disabled={off} onClick={() => onChange(null)}>
              {t(commonMessages.remove)}
            </button>
          )}
        </span>
      </fieldset>
    </Field>
  );
}
