import './get-help.css';
import { useAppInfo } from '../stores/app-info.ts';
import { commonMessages } from './common-messages.ts';
import { useT } from './use-t.ts';

/** Leads to the people who can help; stands after an error and its own remedy. */
export function GetHelp() {
  const t = useT();
  const link = useAppInfo()?.helpLink;
  if (!link) return null;
  return (
    <a className="get-help" href={link} target="_blank" rel="noreferrer">
      {t(commonMessages.getHelp)}
    </a>
  );
}
