import { defineMessages } from '../../../../shared/words/message.ts';

export const closeUpMessages = defineMessages({
  wholeVod: {
    en: 'Whole VOD',
    es: 'VOD completo',
    'pt-BR': 'VOD inteiro',
    tr: 'Tüm VOD',
    de: 'Ganzes VOD',
    fr: 'VOD entière',
  },
  wholeVodHint: {
    en: 'Back to the whole VOD (Esc)',
    es: 'Volver al VOD completo (Esc)',
    'pt-BR': 'Voltar ao VOD inteiro (Esc)',
    tr: "Tüm VOD'a dön (Esc)",
    de: 'Zurück zum ganzen VOD (Esc)',
    fr: 'Revenir à la VOD entière (Esc)',
  },
  closeUp: {
    en: 'This clip, close up',
    es: 'Este clip, de cerca',
    'pt-BR': 'Este clipe, de perto',
    tr: 'Bu klip, yakından',
    de: 'Dieser Clip aus der Nähe',
    fr: 'Ce clip, de près',
  },
  startOfStream: {
    en: 'Start of stream',
    es: 'Inicio del directo',
    'pt-BR': 'Início da live',
    tr: 'Yayının başı',
    de: 'Anfang des Streams',
    fr: 'Début du live',
  },
  endOfStream: {
    en: 'End of stream',
    es: 'Final del directo',
    'pt-BR': 'Fim da live',
    tr: 'Yayının sonu',
    de: 'Ende des Streams',
    fr: 'Fin du live',
  },
});
