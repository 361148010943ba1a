import { defineMessages } from '../words/message.ts';

export const encoderMessages = defineMessages({
  cpu: {
    en: 'Processor (CPU)',
    es: 'Procesador (CPU)',
    'pt-BR': 'Processador (CPU)',
    tr: 'İşlemci (CPU)',
    de: 'Prozessor (CPU)',
    fr: 'Processeur (CPU)',
  },
  graphicsCard: {
    en: 'Graphics card: {vendor}',
    es: 'Tarjeta gráfica: {vendor}',
    'pt-BR': 'Placa de vídeo: {vendor}',
    tr: 'Ekran kartı: {vendor}',
    de: 'Grafikkarte: {vendor}',
    fr: 'Carte graphique\u00A0: {vendor}',
  },
});
