import { version } from '../../package.json';

/**
 * What differs between builds, and nowhere else. Addresses and keys that are null belong to the maker's services:
 * without them a build sends nothing there, and runs an account service of its own.
 */
interface BuildSettings {
  readonly version: string;
  readonly commit: string;
  readonly shipped: boolean;
  /** Where "Get help" leads: the community's invite link. */
  readonly helpLink: string | null;
  /** The maker's web site, and the picture that stands for Strovia on Discord profiles. */
  readonly homePage: string | null;
  readonly logo: string | null;

  readonly accountService: string | null;
  /** Checks that the service let this user in: the base64 text of an Ed25519 key's SubjectPublicKeyInfo. */
  readonly accessPublicKey: string | null;

  /** Tried first for crash reports and usage events, whose own addresses some networks block. */
  readonly relay: string | null;
  /** The crash-report project: https://<key>@<host>/<project>. */
  readonly crashProject: string | null;
  readonly analyticsHost: string | null;
  readonly analyticsKey: string | null;

  /** The folder of the update feed, and the public key that signs what it offers, in the form of the key above. */
  readonly updateFeed: string | null;
  readonly updateKey: string | null;
  /** Serves the outside tools and newer builds of yt-dlp. */
  readonly downloads: string | null;
  /** Signs the list of yt-dlp builds, in the form of the key above. */
  readonly ytDlpListKey: string | null;
  /** A public page with the video that new templates are designed on, for a copy that came without it. */
  readonly templateSamplePage: string | null;
  /** Answers a channel's profile picture at /twitch/<channel> and /youtube/<channel>. */
  readonly avatarService: string | null;
  /** A fixed state of the models: a newer file would not be the expected one. */
  readonly speechModels: string;
  readonly speechDetectorModels: string;
  /** A face recogniser to use in place of the one that comes with the application. */
  readonly faceModel: { readonly address: string; readonly bytes: number; readonly sha256: string } | null;

  /** The application's id for Discord's presence: 19 digits. */
  readonly discordApplication: string | null;
  /** The application's id for Twitch's interface. */
  readonly twitchClient: string | null;
  /** The public id that Twitch's own page sends: with it everybody may ask who is live. */
  readonly twitchWebClient: string;
}

export const buildSettings: BuildSettings = {
  version,
  commit: COMMIT,
  shipped: SHIPPED,
  helpLink: null,
  homePage: null,
  logo: null,
  accountService: null,
  accessPublicKey: null,
  relay: null,
  crashProject: null,
  analyticsHost: null,
  analyticsKey: null,
  updateFeed: null,
  updateKey: null,
  downloads: null,
  ytDlpListKey: null,
  templateSamplePage: null,
  avatarService: 'https://unavatar.io',
  speechModels: 'https://huggingface.co/ggerganov/whisper.cpp/resolve/5359861c739e955e79d9a303bcbc70fb988958b1',
  speechDetectorModels: 'https://huggingface.co/ggml-org/whisper-vad/resolve/main',
  faceModel: null,
  discordApplication: null,
  twitchClient: null,
  twitchWebClient: 'kimne78kx3ncx6brgo4mv6wki5h1ko',
};
