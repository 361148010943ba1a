/*
 * Serves the highlights of a VOD from the claim to the captions. A user claims a VOD, is told
 * which parts to send, and sends them until a list can be made; meanwhile others wait or see an
 * earlier list. What is kept of a VOD says in "wanted" who is sending and how far, and in "result"
 * which list there is. Parts and failures are taken only from the user named there, and another
 * may take over once that one has fallen silent.
 */
import { captionTexts } from '../../src/shared/highlights/caption-texts.ts';
import { HOURS_PER_WEEK } from '../../src/shared/highlights/limits.ts';
import type {
  AllowanceAnswer,
  CaptionAnswer,
  ClaimAnswer,
  JobStateAnswer,
  ListingAnswer,
  MoreAnswer,
} from '../../src/shared/highlights/service-answers.ts';
import { CaptionAskSchema, ClaimSchema, PartSchema } from '../../src/shared/highlights/service-requests.ts';
import { highlightsKey } from '../../src/shared/highlights/vod-key.ts';
import type { HighlightsKey } from '../../src/shared/links/vod-ids.ts';
import type { Account, Accounts } from '../accounts/accounts.ts';
import { tokenOf } from '../accounts/sessions.ts';
import type { Routes } from '../routes.ts';
import { keptVods, listOf, orderFor } from './kept-vods.ts';
import { writeCaptions } from './write-captions.ts';

/**
 * Weeks are counted from the start of Unix time, a Thursday, so the allowance resets on Thursdays
 * at midnight UTC.
 */
const WEEK_MS = 7 * 24 * 3_600_000;

/** Nobody's hours are counted here, and viewers' clips can't be listed. */
const allowance = (): AllowanceAnswer => ({
  available: true,
  hoursLeft: HOURS_PER_WEEK,
  hoursPerWeek: HOURS_PER_WEEK,
  unlimited: true,
  resetsAt: (Math.floor(Date.now() / WEEK_MS) + 1) * WEEK_MS,
  paused: false,
});

const answer = <Value extends object>(value: Value) => Response.json(value);
const refused = (status: number, error: string) => Response.json({ error }, { status });

/** Finds the highlights of VODs in what it is sent of them: how loud they are, and what is said. */
export function highlightsRoutes(accounts: Accounts, folder: string): Routes {
  // All routes share this one store, so what one notes about a sender is there for the others.
  const vods = keptVods(folder);

  /** Answers users who are signed in, about VODs that can have highlights. */
  const forVod =
    (reply: (key: HighlightsKey, account: Account, request: Request, part: string) => Promise<Response>) =>
    async (request: Request, name = '', part = '') => {
      // The session is checked before the name, so somebody signed out gets 401 even for an
      // unknown VOD.
      const account = accounts.bySession(tokenOf(request));
      if (!account) return refused(401, 'signed_out');
      const key = highlightsKey(decodeURIComponent(name));
      return key ? reply(key, account, request, part) : refused(404, 'unknown_vod');
    };
  // Nothing is kept of these reports, but they still need a session and a valid VOD.
  const noted = forVod(async () => answer({}));

  return {
    'GET /v1/highlights/allowance': (request) =>
      accounts.bySession(tokenOf(request)) ? answer(allowance()) : refused(401, 'signed_out'),

    'GET /v1/highlights/{key}': forVod(async (key, account) => {
      const vod = await vods.read(key);
      // Nobody is sending: the answer is the finished list, or that there is none.
      if (!vod?.wanted) {
        return answer<JobStateAnswer>(vod?.result ? { phase: 'done', result: listOf(vod.result) } : { phase: 'none' });
      }
      // Only the sender's own questions count as a sign of life. If others' did, a VOD whose
      // sender has gone would never open for a new one.
      const isTheirs = vod.wanted.by === account.id;
      if (isTheirs) vods.noteHeard(key);
      const state: MoreAnswer = {
        progress: 0,
        send: isTheirs ? orderFor(vod) : null,
        open: vods.isSilent(key),
      };
      // An earlier list stays visible while a longer one is prepared, with the progress beside it.
      return answer<JobStateAnswer>(
        vod.result ? { phase: 'done', result: listOf(vod.result), more: state } : { phase: 'preparing', ...state },
      );
    }),

    'POST /v1/highlights/{key}/claim': forVod(async (key, account, request) => {
      const { success, data } = ClaimSchema.safeParse(await request.json());
      if (!success) return refused(400, 'bad_claim');
      const { channel } = data;
      // With upTo 3600 for a VOD of 7200 seconds, only 3600 are wanted and the list counts as
      // growing. Without upTo it is the whole VOD.
      const seconds = Math.min(data.upTo ?? data.seconds, data.seconds);
      // A list of a VOD's beginning leaves as much open as one of a broadcast that goes on.
      const growing = data.growing === true || seconds < data.seconds;
      const vod = (await vods.read(key)) ?? { channel, parts: {}, wanted: null, result: null };
      // A list that reaches far enough answers the claim at once, whoever asked for it.
      if (vod.result && vod.result.seconds >= seconds) {
        // The broadcast may have ended since, with nothing new.
        const result = { ...vod.result, growing: vod.result.growing && growing };
        // Growing can only turn from true to false here, so it is written at most once for a list.
        if (result.growing !== vod.result.growing) await vods.keep(key, { ...vod, result });
        return answer<ClaimAnswer>({ answer: 'saved', result: listOf(result) });
      }
      // Whoever asks only for what there is so far must not become the sender, so this comes
      // before the claim is kept.
      if (data.soFar) return answer<ClaimAnswer>({ answer: 'unavailable' });
      // The sender may claim again, for instance after a restart, and anybody may once the sender
      // is silent.
      if (vod.wanted && vod.wanted.by !== account.id && !vods.isSilent(key)) {
        return answer<ClaimAnswer>({ answer: 'wait', progress: 0 });
      }
      // The parts sent earlier stay in the VOD, also when somebody else takes over.
      const claimed = await vods.keep(key, { ...vod, channel, wanted: { seconds, growing, by: account.id } });
      // Keeping the claim can already settle it: when the VOD comes back with a list and nobody
      // wanted, there is nothing left to send.
      if (!claimed.wanted && claimed.result) {
        return answer<ClaimAnswer>({ answer: 'saved', result: listOf(claimed.result) });
      }
      vods.noteHeard(key);
      return answer<ClaimAnswer>({
        answer: 'send',
        send: orderFor(claimed),
        progress: 0,
      });
    }),

    'PUT /v1/highlights/{key}/parts/{part}': forVod(async (key, account, request, part) => {
      // A form without "meta" gives the text "null", which parses as null and is left to the
      // schema to refuse.
      const form = await request.formData();
      const { success, data } = PartSchema.safeParse(JSON.parse(String(form.get('meta'))));
      if (!success || !/^\d{1,2}$/.test(part)) return refused(400, 'bad_part');
      const vod = await vods.read(key);
      // This also refuses when nothing is kept of the VOD or nobody is sending. A sender who was
      // replaced gets 409 and can't mix parts into the new claim.
      if (vod?.wanted?.by !== account.id) return refused(409, 'not_yours');
      vods.noteHeard(key);
      await vods.addPart(key, vod, Number(part), data);
      return answer({});
    }),

    /** Nobody else could go on with it here. */
    'POST /v1/highlights/{key}/hand-back': forVod(async () => refused(404, 'nobody')),
    'POST /v1/highlights/{key}/failed': forVod(async (key, account) => {
      const vod = await vods.read(key);
      if (vod?.wanted?.by !== account.id) return refused(404, 'nobody');
      // What was sent stays, for the next try.
      await vods.keep(key, { ...vod, wanted: null });
      return answer({ answer: 'noted', allowance: allowance() });
    }),

    'POST /v1/highlights/{key}/list': forVod(async () =>
      answer<ListingAnswer>({ listing: 'failed', why: 'no-token', ms: 0, pages: 0 }),
    ),
    'POST /v1/highlights/{key}/clips': forVod(async () => answer({ answer: 'unavailable' })),

    'POST /v1/highlights/{key}/captions': forVod(async (key, _, request) => {
      const form = await request.formData();
      const { success, data: ask } = CaptionAskSchema.safeParse(JSON.parse(String(form.get('meta'))));
      if (!success) return refused(400, 'bad_caption');
      const vod = await vods.read(key);
      const highlight = vod?.result?.highlights[ask.highlight];
      // The highlight is named by its place in the list, which may have changed since the user saw
      // it. The time, where it is sent, makes sure that the place still holds the same moment.
      if (!vod || !highlight || (ask.time !== undefined && ask.time !== highlight.time)) {
        return refused(404, 'no_highlight');
      }
      const written = writeCaptions(await vods.wordsIn(key, vod, highlight), highlight, vod.channel);
      // Without words there is nothing to write from, which is an answer and not an error.
      if (!written) return answer<CaptionAnswer>({ phase: 'unavailable' });
      const { style, emojis, hashtags } = ask;
      const choices = captionTexts(written, { style, emojis, hashtags });
      return answer<CaptionAnswer>({ phase: 'done', caption: choices[0] ?? '', choices, written });
    }),

    'POST /v1/highlights/{key}/used': noted,
    'PUT /v1/highlights/{key}/not-a-clip': noted,
    'DELETE /v1/highlights/{key}/not-a-clip': noted,
  };
}
