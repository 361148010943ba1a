import { z } from 'zod';
import { openInBrowser } from '../../platform/desktop/open-in-browser.ts';
import { serviceBase } from '../core/service-address.ts';
import { outsideBrowserFolder } from '../core/user-data.ts';
import { askService } from './ask-service.ts';

const PageAnswerSchema = z.object({ url: z.string() });

/** Shows one of the service's own pages in the browser, by its path. */
export const openAccountPage = (path: string) => openInBrowser(serviceBase() + path, outsideBrowserFolder);

/** Has the service make a page that asks the user about this account; answers its path. */
export async function makeAccountPage(kind: 'link' | 'transfer', token: string, question: object): Promise<string> {
  const response = await askService(`/desktop/${kind}`, { token, json: question });
  const { data } = PageAnswerSchema.safeParse(response.ok && (await response.json()));
  if (!data?.url.startsWith(`${serviceBase()}/desktop/${kind}/`))
    throw new Error(`the server answered ${response.status}`);
  return data.url.slice(serviceBase().length);
}
