import type { AppWindow } from '../../../platform/app-window.ts';
import { notificationsSupported, showNotification } from '../../../platform/desktop/notification.ts';
import { escapeHtml } from '../../../shared/escape-html.ts';
import type { VodId } from '../../../shared/links/vod-ids.ts';
import { translate } from '../../core/translate.ts';
import { trackUsage } from '../../reports/track-usage.ts';
import { highlightsNoticeMessages as messages } from './notice-messages.ts';

interface NoticedVod {
  readonly id: VodId;
  readonly title: string;
  readonly uploader: string | null;
}

let openVod = (_vodId: VodId) => {};

/** Whoever opens VODs says how. */
export const onNoticeClick = (handler: typeof openVod) => {
  openVod = handler;
};

/** How to close the notice that shows for each VOD. */
const openNotices = new Map<VodId, () => Promise<void>>();

/** Whether the user is looking at the VOD. */
export function isLookingAt(vodId: VodId, windows: readonly Pick<AppWindow, 'focused' | 'address'>[]): boolean {
  return windows.some(({ focused, address }) => {
    const [route, query] = new URL(address, 'https://app.strovia.invalid').hash.slice(1).split('?');
    return focused && route === '/viewer' && new URLSearchParams(query).get('vod') === vodId;
  });
}

/** Tells over the desktop that the highlights of a VOD are ready. */
export async function showReadyNotice(vod: NoticedVod) {
  if (!(await notificationsSupported())) return;
  const { id } = vod;
  await openNotices
    .get(id)?.()
    .catch(() => {});
  openNotices.delete(id);
  const forget = () => {
    if (openNotices.get(id) === close) openNotices.delete(id);
  };
  let close = async () => {};
  try {
    close = await showNotification({
      application: 'Strovia',
      desktopEntry: 'strovia',
      title: translate(messages.highlightsReady),
      body: escapeHtml(noticeBody(vod) ?? translate(messages.clickToSee)),
      onClick: () => {
        forget();
        trackUsage('highlights_notice_clicked');
        openVod(id);
      },
      onClose: forget,
    });
    openNotices.set(id, close);
    trackUsage('highlights_notice_shown', { way: 'notification' });
  } catch (error) {
    trackUsage('highlights_notice_failed', { error: String(error).slice(0, 200) });
  }
}

/** Which VOD it is; null when it has no name. */
function noticeBody(vod: Pick<NoticedVod, 'title' | 'uploader'>): string | null {
  const [title, uploader = ''] = [vod.title.trim(), vod.uploader?.trim()];
  const isNamed = title.toLowerCase().includes(uploader.toLowerCase());
  return (title && !isNamed ? `${uploader} · ${title}` : title || uploader) || null;
}
