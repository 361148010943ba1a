import { defineMessages } from '../../shared/words/message.ts';

export const renderMessages = defineMessages({
  nothingOnTimeline: {
    en: 'Nothing on the timeline',
    es: 'No hay nada en la línea de tiempo',
    'pt-BR': 'Nada na linha do tempo',
    tr: 'Zaman çizelgesinde hiçbir şey yok',
    de: 'Nichts auf der Zeitleiste',
    fr: 'Rien sur la timeline',
  },
  ffmpegFailed: {
    en: 'FFmpeg failed',
    es: 'FFmpeg falló',
    'pt-BR': 'O FFmpeg falhou',
    tr: 'FFmpeg başarısız oldu',
    de: 'FFmpeg ist fehlgeschlagen',
    fr: 'FFmpeg a échoué',
  },
});
