import './login-mark.css';
import type { SignInProvider } from '../../shared/sign-in/providers.ts';
import { Icon } from '../widgets/icon.tsx';
import google from './google.svg';

/** A login's own mark, as tall as the text beside it. */
export const LoginMark = ({ provider }: { provider: SignInProvider }) =>
  provider === 'google' ? (
    <img src={google} alt="" className="ic" />
  ) : (
    <Icon name={`brand-${provider}`} className={`ic sv-login-${provider}`} />
  );
