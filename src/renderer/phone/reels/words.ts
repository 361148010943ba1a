import type { Message } from '../../../shared/words/message.ts';

/** What Reels writes on its own screen. */
export const REELS_WORDS = {
  likes: {
    en: 'Likes',
    es: 'Me gusta',
    'pt-BR': 'Curtidas',
    tr: 'Beğenmeler',
    de: '„Gefällt mir“-Angaben',
    fr: 'J’aime',
  },
  original: {
    en: 'Original audio',
    es: 'Audio original',
    'pt-BR': 'Áudio original',
    tr: 'Orijinal Ses İçeriği',
    de: 'Original-Audio',
    fr: 'Audio d’origine',
  },
  follow: {
    en: 'Follow',
    es: 'Seguir',
    'pt-BR': 'Seguir',
    tr: 'Takip Et',
    de: 'Folgen',
    fr: 'Suivre',
  },
  reels: {
    en: 'Reels',
    es: 'Reels',
    'pt-BR': 'Reels',
    tr: 'Reels',
    de: 'Reels',
    fr: 'Reels',
  },
  friends: {
    en: 'Friends',
    es: 'Amigos',
    'pt-BR': 'Amigos',
    tr: 'Arkadaşlar',
    de: 'Freunde',
    fr: 'Ami(e)s',
  },
} as const satisfies Record<string, Message>;
