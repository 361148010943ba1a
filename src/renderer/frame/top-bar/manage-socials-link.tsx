import { Icon } from '../../widgets/icon.tsx';
import { useT } from '../../words/use-t.ts';
import { ScreenLink } from '../routes/screen-link.tsx';
import { topBarMessages } from './top-bar-messages.ts';

/** In the top bar of the screens that lead to the social accounts. */
export function ManageSocialsLink() {
  const t = useT();
  return (
    <ScreenLink to="socials" className="btn" ariaLabel={t(topBarMessages.manageSocials)}>
      <Icon name="i-share" />
      <span>{t(topBarMessages.manageSocials)}</span>
    </ScreenLink>
  );
}
