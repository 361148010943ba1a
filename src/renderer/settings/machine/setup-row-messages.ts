import { defineMessages } from '../../../shared/words/message.ts';

/** The rows that depend on the computer; first-run setup shows them too. */
export const setupRowMessages = defineMessages({
  encoder: {
    en: 'Encoder',
    es: 'Codificador',
    'pt-BR': 'Codificador',
    tr: 'Kodlayıcı',
    de: 'Encoder',
    fr: 'Encodeur',
  },
  automatic: {
    en: 'Automatic',
    es: 'Automático',
    'pt-BR': 'Automático',
    tr: 'Otomatik',
    de: 'Automatisch',
    fr: 'Automatique',
  },
  gpuPresent: {
    en: '{vendor} GPU present',
    es: 'GPU de {vendor} detectada',
    'pt-BR': 'GPU {vendor} detectada',
    tr: '{vendor} ekran kartı var',
    de: '{vendor}-Grafikkarte vorhanden',
    fr: 'Carte graphique {vendor} détectée',
  },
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
});
