/** The environment variables with which development and tests change how Strovia runs. */
export type DevSetting = `STROVIA_${
  // Where things are kept
    | 'USER_DATA'
    | 'OUTPUT'
    | 'CAPTURES'
    // The account, and how far its user has got
    | 'SIGN_IN'
    | 'API_URL'
    | 'ACCESS_PUBLIC_KEY'
    | 'CLOCK_OFFSET_MS'
    | 'CHECK_IN_EVERY_MS'
    | 'SYNC_DELAY_MS'
    | 'SYNC_INTERVAL_MS'
    | 'LAYOUT_DELAY_MS'
    | 'SETUP'
    | 'STARTER_TEMPLATE'
    // The window and its page
    | 'DEBUG_PORT'
    | 'SYSTEM_LANGUAGES'
    | 'THEME'
    | 'NATURAL_SCROLLING'
    | 'PORTAL_PICKER'
    | 'DISCORD_APPLICATION'
    // Reports
    | 'TELEMETRY'
    | 'RELAY'
    | 'CRASH_DIRECT'
    | 'ANALYTICS_URL'
    | 'RECORDINGS_URL'
    | 'UI_REPORT_MS'
    | 'UI_SAMPLE_MS'
    | 'UNINSTALL_CODE'
    // Updates
    | 'UPDATES'
    | 'UPDATE_URL'
    | 'UPDATE_TEST_STATUS'
    | 'UPDATE_KEY'
    // Outside tools and models
    | 'TOOLS_MANIFEST'
    | 'TOOLS_URL'
    | 'TOOLS_RETRY_MS'
    | 'DOWNLOAD_RETRY_MS'
    | 'FFMPEG'
    | 'FFPROBE'
    | 'STREAMLINK'
    | 'WHISPER'
    | 'SPEECH_DETECTOR'
    | 'YTDLP'
    | 'YTDLP_LIST_KEY'
    | 'YTDLP_LIST_URL'
    | 'YTDLP_CHECK_MS'
    | 'MODELS_URL'
    | 'FACE_MODEL_URL'
    | 'TEMPLATE_SAMPLE'
    // The machine, and how long its work may stall
    | 'BENCHMARK'
    | 'BENCHMARK_SECONDS'
    | 'GPU_VENDORS'
    | 'CPU_THREADS'
    | 'TOOL_PRIORITY'
    | 'RENDER_STALL_MS'
    | 'FACECAM_STALL_MS'
    | 'WHISPER_STALL_MS'
    | 'FRAME_DELAY_MS'
    // Streams and sites
    | 'LIVE_STATUS'
    | 'NEW_CLIP_FACECAMS'
    | 'SOCIAL_AVATARS'
    | 'TWITCH_GQL_URL'
    | 'TWITCH_VALIDATE_URL'
    | 'HELIX_URL'
    | 'KICK_URL'
    | 'TIKTOK_URL'
    | 'YOUTUBE_URL'
    | 'INSTAGRAM_URL'
    | 'APPLE_MUSIC_URL'
}`;

/** The override, if it is set and this is no shipped build. */
export function devSetting(name: DevSetting): string | undefined {
  return SHIPPED ? undefined : process.env[name] || undefined;
}

/** The environment as everything else may use it: without Strovia's own variables, which only devSetting reads. */
export function settingsEnvironment(): NodeJS.ProcessEnv {
  return Object.fromEntries(Object.entries(process.env).filter(([name]) => !/^strovia_/i.test(name)));
}
