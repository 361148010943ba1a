import { useEffect, useState } from 'react';
import type { Template } from '../../shared/templates/template.ts';

/** The user's templates, read when the view appears and after a sync that changed them; none until then. */
export function useTemplates(): readonly Template[] {
  const [templates, setTemplates] = useState<readonly Template[]>([]);
  useEffect(() => {
    let gone = false;
    const read = async () => {
      const document = await strovia.listTemplates();
      if (!gone) setTemplates(document.templates);
    };
    const tryToRead = () => read().catch((error) => console.error("[templates] they couldn't be read", error));
    tryToRead();
    const stop = strovia.onSyncedChanges((changed) => changed.templates && tryToRead());
    return () => {
      gone = true;
      stop();
    };
  }, []);
  return templates;
}
