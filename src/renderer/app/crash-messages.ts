import { defineMessages } from '../../shared/words/message.ts';

export const crashMessages = defineMessages({
  somethingWrong: {
    en: 'Something went wrong.',
    es: 'Algo salió mal.',
    'pt-BR': 'Algo deu errado.',
    tr: 'Bir şeyler ters gitti.',
    de: 'Etwas ist schiefgelaufen.',
    fr: 'Un problème est survenu.',
  },
  reload: {
    en: 'Reload',
    es: 'Recargar',
    'pt-BR': 'Recarregar',
    tr: 'Yeniden yükle',
    de: 'Neu laden',
    fr: 'Recharger',
  },
});
