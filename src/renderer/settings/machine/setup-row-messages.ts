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
});
