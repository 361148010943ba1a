import { defineMessages } from '../../../shared/words/message.ts';

/** First-run setup shows the model's row too. */
export const speechModelMessages = defineMessages({
  model: {
    en: 'Speech-to-text model',
    es: 'Modelo de transcripción',
    'pt-BR': 'Modelo de transcrição',
    tr: 'Konuşma tanıma modeli',
    de: 'Spracherkennungsmodell',
    fr: 'Modèle de transcription',
  },
  recommended: {
    en: 'Recommended',
    es: 'Recomendado',
    'pt-BR': 'Recomendado',
    tr: 'Önerilen',
    de: 'Empfohlen',
    fr: 'Recommandé',
  },
  stillUsing: {
    en: "{described} · still using {model} until it's downloaded",
    es: '{described} · se sigue usando {model} hasta que se descargue',
    'pt-BR': '{described} · {model} continua em uso até o download terminar',
    tr: '{described} · indirilene kadar {model} kullanılıyor',
    de: '{described} · bis zum Ende des Downloads wird noch {model} verwendet',
    fr: "{described} · {model} reste utilisé jusqu'à la fin du téléchargement",
  },
  downloadFailed: {
    en: 'Download failed',
    es: 'La descarga falló',
    'pt-BR': 'O download falhou',
    tr: 'İndirme başarısız oldu',
    de: 'Download fehlgeschlagen',
    fr: 'Échec du téléchargement',
  },
  downloaded: {
    en: 'Downloaded',
    es: 'Descargado',
    'pt-BR': 'Baixado',
    tr: 'İndirildi',
    de: 'Heruntergeladen',
    fr: 'Téléchargé',
  },
  downloading: {
    en: 'Downloading {model}',
    es: 'Descargando {model}',
    'pt-BR': 'Baixando {model}',
    tr: '{model} indiriliyor',
    de: '{model} wird heruntergeladen',
    fr: 'Téléchargement de {model}',
  },
  retry: {
    en: 'Retry',
    es: 'Reintentar',
    'pt-BR': 'Tentar de novo',
    tr: 'Yeniden dene',
    de: 'Erneut versuchen',
    fr: 'Réessayer',
  },
  download: {
    en: 'Download ({size})',
    es: 'Descargar ({size})',
    'pt-BR': 'Baixar ({size})',
    tr: 'İndir ({size})',
    de: 'Herunterladen ({size})',
    fr: 'Télécharger ({size})',
  },
});
