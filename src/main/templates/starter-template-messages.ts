import { defineMessages } from '../../shared/words/message.ts';

export const starterTemplateMessages = defineMessages({
  caption: {
    en: 'Write Caption Here',
    es: 'Escribe la descripción aquí',
    'pt-BR': 'Escreva a legenda aqui',
    tr: 'Açıklamayı buraya yaz',
    de: 'Caption hier schreiben',
    fr: 'Écris la légende ici',
  },
});
