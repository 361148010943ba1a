import { defineMessages } from '../../shared/words/message.ts';

export const awakeMessages = defineMessages({
  atWork: {
    en: 'Strovia is at work',
    es: 'Strovia está trabajando',
    'pt-BR': 'O Strovia está trabalhando',
    tr: 'Strovia çalışıyor',
    de: 'Strovia arbeitet',
    fr: 'Strovia travaille',
  },
});
