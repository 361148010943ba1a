import { z } from 'zod';
import { type FacecamEdit, FacecamEditSchema } from '../../shared/reports/facecam-edit.ts';
import { type FileDrop, FileDropSchema } from '../../shared/reports/file-drop.ts';
import { ReportId } from '../../shared/reports/report-fields.ts';
import { VIEW_SCREENS, type ViewScreen } from '../../shared/reports/screens.ts';
import { type Stall, StallSchema } from '../../shared/reports/stall.ts';
import {
  type StreamPopOut,
  StreamPopOutSchema,
  type StreamReload,
  StreamReloadSchema,
} from '../../shared/reports/stream-tile.ts';
import { type StreamWatch, StreamWatchSchema } from '../../shared/reports/stream-watch.ts';
import { type VodVisitEvent, VodVisitEventSchema } from '../../shared/reports/vod-visit.ts';
import type { SupportReport } from '../../shared/system/support-report.ts';
import { request } from '../channel.ts';
import { entriesOf, OnlyTrue, PASTE_MAX } from '../checks.ts';

const STALLS_MAX = 200;

/** A report that fails its check is dropped, and the page need not care. */
const ignored = { otherwise: undefined };

export const reportRequests = {
  supportReport: request<() => SupportReport>('diagnostics:supportReport', [], { beforeSignIn: true }),
  reportFacecam: request<(edit: FacecamEdit) => void>('diagnostics:reportFacecam', [FacecamEditSchema], ignored),
  reportFileDrop: request<(drop: FileDrop) => void>('diagnostics:reportFileDrop', [FileDropSchema], ignored),
  reportPasteRefused: request<(text: string) => void>(
    'diagnostics:reportPasteRefused',
    [z.string().max(PASTE_MAX)],
    ignored,
  ),
  reportStalls: request<(stalls: Stall[]) => void>('diagnostics:reportStalls', [entriesOf(StallSchema, STALLS_MAX)], {
    beforeSignIn: true,
  }),
  reportStreamPopOut: request<(closed: StreamPopOut) => void>(
    'diagnostics:reportStreamPopOut',
    [StreamPopOutSchema],
    ignored,
  ),
  reportStreamReload: request<(reload: StreamReload) => void>(
    'diagnostics:reportStreamReload',
    [StreamReloadSchema],
    ignored,
  ),
  /** Answers true when the watch was told of already, and goes on as a new one. */
  reportStreamWatch: request<(watch: StreamWatch) => boolean>('diagnostics:reportStreamWatch', [StreamWatchSchema], {
    otherwise: false,
  }),
  reportView: request<(view: ViewScreen, sessionId: string, vod: boolean) => void>(
    'diagnostics:reportView',
    [z.enum(VIEW_SCREENS), z.guid(), OnlyTrue],
    { beforeSignIn: true, ...ignored },
  ),
  reportVod: request<(vodId: string, event: VodVisitEvent) => void>(
    'diagnostics:reportVod',
    [ReportId, VodVisitEventSchema],
    ignored,
  ),
};
