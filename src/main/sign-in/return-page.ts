import icon from '../../../resources/icon.png?inline';
import { escapeHtml } from '../../shared/escape-html.ts';
import { browserPage } from '../../shared/sign-in/browser-page.ts';
import { translate } from '../core/translate.ts';
import { BACK_LINK } from '../launch.ts';
import { returnPageMessages } from './return-page-messages.ts';

/** What the browser shows when it has brought its answer. With `handsBack` it goes on to the application by itself. */
export function returnPage(text: string, handsBack: boolean): string {
  const link = JSON.stringify(BACK_LINK).replaceAll('<', '\\u003c');
  const handBack = `
    <a class="button main" href="${escapeHtml(BACK_LINK)}">${escapeHtml(translate(returnPageMessages.openStrovia))}</a>
    <script>location.href = ${link}</script>`;
  return browserPage(
    `<img src="${icon}" width="56" height="56" alt="Strovia"><p>${escapeHtml(text)}</p>${handsBack ? handBack : ''}`,
    `<link rel="icon" href="${icon}">`,
  );
}
