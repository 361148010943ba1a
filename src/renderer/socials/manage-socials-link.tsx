import { ScreenLink } from '../frame/routes/screen-link.tsx';
import { Icon } from '../widgets/icon.tsx';
import { useT } from '../words/use-t.ts';
import { socialMessages } from './social-messages.ts';

/** In the top bar of the screens that lead to the social accounts. */
export function ManageSocialsLink() {
  const t = useT();
  return (
    <ScreenLink to="socials" className="btn" ariaLabel={t(socialMessages.manageSocials)}>
      <Icon name="i-share" />
      <span>{t(socialMessages.manageSocials)}</span>
    </ScreenLink>
  );
}
