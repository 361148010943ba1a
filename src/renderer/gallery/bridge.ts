/** The gallery has no main process: these answers stand in for it. */
const answers: Record<string, unknown> = {
  getSettings: { language: new URLSearchParams(location.search).get('language') ?? 'en' },
  appInfo: { systemLanguage: 'en', version: '0.1.0', helpLink: 'https://example.org' },
  sendFeedback: { ok: false, reason: 'offline' },
  pickFeedbackPictures: [],
};

Object.assign(window, {
  strovia: new Proxy({}, { get: (_, method: string) => async () => answers[method] }),
});
