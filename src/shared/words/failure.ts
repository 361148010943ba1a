import { failureMessages } from './failure-messages.ts';
import type { Message } from './message.ts';
import type { Translator } from './translator.ts';

export const FAILURE_REASONS = [
  'disk-full',
  'no-permission',
  'not-allowed',
  'connection',
  'tools',
  'not-installed',
  'blocked',
  'unknown',
] as const;
/**
 * What is to be done about a failure. "not-allowed" is macOS keeping the application out of a folder; "tools" are still on
 * their way, and what is "not-installed" has to come from the system.
 */
export type FailureReason = (typeof FAILURE_REASONS)[number];

const DISK_FULL = ['ENOSPC', 'EDQUOT'];
const NO_PERMISSION = ['EACCES', 'EPERM', 'EROFS'];
/** A tool that the system refuses to start, as antivirus programs and application controls make it do. */
const BLOCKED_SPAWN = ['UNKNOWN', 'EPERM', 'EACCES'];
const CONNECTION = [
  'ENOTFOUND',
  'EAI_AGAIN',
  'ECONNREFUSED',
  'ECONNRESET',
  'ECONNABORTED',
  'ETIMEDOUT',
  'ENETUNREACH',
  'ENETDOWN',
  'EHOSTUNREACH',
  'UND_ERR_CONNECT_TIMEOUT',
  'UND_ERR_HEADERS_TIMEOUT',
  'UND_ERR_BODY_TIMEOUT',
  'UND_ERR_SOCKET',
];
const NOT_A_FILE_SYSCALL = /^(connect|bind|listen|send|recv|kill|getaddrinfo|uv_)/;

/** What is left of a missing tool when its error has gone from the main process to the page, and an FFmpeg without H.264. */
const TOOL_TEXTS: readonly (readonly [RegExp, FailureReason])[] = [
  [/ is not installed$/, 'not-installed'],
  [/\bUnknown encoder '/, 'not-installed'],
  [/ is still being downloaded$/, 'tools'],
];
const BLOCKED_TEXT = /\bspawn\b.*\b(UNKNOWN|EPERM|EACCES)\b/;
const DISK_FULL_TEXT = /no space left on device|not enough space on the disk|disk quota exceeded/i;
const NO_PERMISSION_TEXT = /permission denied|read-only file system|access is denied/i;
const NOT_ALLOWED_TEXT = /operation not permitted/i;
const NETWORK_TEXT = /\b(tcp|udp|tls|rtmps?|https?):\/\/|connection to /i;
/** The browser's names for a network that failed. */
const CONNECTION_TEXT = new RegExp(
  `net::ERR_(${[
    'INTERNET_DISCONNECTED',
    'NAME_NOT_RESOLVED',
    'NAME_RESOLUTION_FAILED',
    'ADDRESS_UNREACHABLE',
    'NETWORK_CHANGED',
    'NETWORK_ACCESS_DENIED',
    'NETWORK_IO_SUSPENDED',
    'TIMED_OUT',
    'CONNECTION_(REFUSED|RESET|CLOSED|FAILED|TIMED_OUT|ABORTED)',
    'PROXY_CONNECTION_FAILED',
    'TUNNEL_CONNECTION_FAILED',
    'SOCKS_CONNECTION_FAILED',
    'CONTENT_LENGTH_MISMATCH',
    'INCOMPLETE_CHUNKED_ENCODING',
    'EMPTY_RESPONSE',
    'HTTP2_PROTOCOL_ERROR',
    'HTTP2_PING_FAILED',
    'QUIC_PROTOCOL_ERROR',
  ].join('|')})\\b`,
);
/** How outside tools say it. */
const TOOL_CONNECTION_TEXT = new RegExp(
  [
    'temporary failure in name resolution',
    'name or service not known',
    'no address associated with hostname',
    'getaddrinfo failed',
    '\\[Errno 11001\\]',
    'nodename nor servname',
    'urlopen error',
    'failed to resolve',
    'connection refused',
    'connection reset',
    'closed connection',
    'connection (aborted|broken)',
    'bytes read, \\d+ more expected',
    'bytes, expected \\d+ bytes',
    'network is unreachable',
    'timed out',
    'unable to connect',
    'max retries exceeded',
  ].join('|'),
  'i',
);

/** An error's own causes are followed this far, which also ends a chain that loops. */
const DEEPEST_CAUSE = 5;

/** What each process knows itself by; shared code has neither Node's globals nor the page's. */
const surroundings = globalThis as { process?: { platform?: string }; navigator?: { userAgent?: string } };

function onAMac(): boolean {
  const platform = surroundings.process?.platform;
  return platform ? platform === 'darwin' : (surroundings.navigator?.userAgent?.includes('Macintosh') ?? false);
}

export function failureReason(thrown: unknown, onMac = onAMac()): FailureReason {
  let value = thrown;
  for (let depth = 0; depth < DEEPEST_CAUSE; depth++) {
    if (typeof value === 'string') return reasonFromText(value, onMac);
    if (typeof value !== 'object' || value === null) return 'unknown';
    const reason = reasonFromRecord(value, onMac);
    if (reason !== 'unknown') return reason;
    value = (value as { cause?: unknown }).cause;
  }
  return 'unknown';
}

function reasonFromRecord(record: object, onMac: boolean): FailureReason {
  const { name, code, syscall, message, isComing } = record as Partial<Record<string, unknown>>;
  if (name === 'ToolMissingError') return isComing === false ? 'not-installed' : 'tools';
  if (typeof code === 'string') {
    const call = typeof syscall === 'string' ? syscall : '';
    if (call.startsWith('spawn') && BLOCKED_SPAWN.includes(code)) return 'blocked';
    if (DISK_FULL.includes(code)) return 'disk-full';
    if (onMac && code === 'EPERM' && !NOT_A_FILE_SYSCALL.test(call)) return 'not-allowed';
    if (NO_PERMISSION.includes(code)) return 'no-permission';
    if (CONNECTION.includes(code)) return 'connection';
  }
  if (name === 'TimeoutError') return 'connection';
  return typeof message === 'string' ? reasonFromText(message, onMac) : 'unknown';
}

function reasonFromText(text: string, onMac: boolean): FailureReason {
  const tool = TOOL_TEXTS.find(([pattern]) => pattern.test(text));
  if (tool) return tool[1];
  if (BLOCKED_TEXT.test(text)) return 'blocked';
  if (DISK_FULL_TEXT.test(text)) return 'disk-full';
  if (NO_PERMISSION_TEXT.test(text)) return 'no-permission';
  if (CONNECTION_TEXT.test(text) || TOOL_CONNECTION_TEXT.test(text)) return 'connection';
  if (onMac && NOT_ALLOWED_TEXT.test(text) && !NETWORK_TEXT.test(text)) return 'not-allowed';
  return 'unknown';
}

const SENTENCES: Record<FailureReason, Message | undefined> = {
  'disk-full': failureMessages.diskFull,
  'no-permission': failureMessages.noPermission,
  'not-allowed': failureMessages.notAllowed,
  connection: failureMessages.connection,
  tools: failureMessages.tools,
  'not-installed': failureMessages.notInstalled,
  blocked: failureMessages.blocked,
  unknown: undefined,
};

export function failureSentence(reason: FailureReason | null | undefined): Message | undefined {
  return reason ? SENTENCES[reason] : undefined;
}

/** The text, followed by what the user can do about a failure of this kind. */
export function explainFailure(t: Translator, text: string, reason: FailureReason | null | undefined): string {
  const sentence = failureSentence(reason);
  if (!sentence) return text;
  return `${text}${/[.!?]$/.test(text) ? '' : '.'} ${t(sentence)}`;
}

/** Whether saving in another folder can help. */
export function isFolderProblem(reason: FailureReason | null | undefined): boolean {
  return reason === 'disk-full' || reason === 'no-permission';
}
