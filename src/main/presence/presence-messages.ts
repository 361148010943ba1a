import { defineMessages } from '../../shared/words/message.ts';

export const presenceMessages = defineMessages({
  watching: {
    en: '{count, plural, one {Watching a stream} other {Watching # streams}}',
    es: '{count, plural, one {Viendo un directo} other {Viendo # directos}}',
    'pt-BR': '{count, plural, one {Assistindo a uma live} other {Assistindo a # lives}}',
    tr: '{count, plural, one {Bir yayın izliyor} other {# yayın izliyor}}',
    de: '{count, plural, one {Schaut einen Stream} other {Schaut # Streams}}',
    fr: '{count, plural, one {Regarde un live} other {Regarde # lives}}',
  },
  editing: {
    en: 'Editing a clip',
    es: 'Editando un clip',
    'pt-BR': 'Editando um clipe',
    tr: 'Klip düzenliyor',
    de: 'Bearbeitet einen Clip',
    fr: 'Monte un clip',
  },
  clipsToday: {
    en: '{count, plural, one {# clip today} other {# clips today}}',
    es: '{count, plural, one {# clip hoy} other {# clips hoy}}',
    'pt-BR': '{count, plural, one {# clipe hoje} other {# clipes hoje}}',
    tr: 'Bugün {count} klip',
    de: '{count, plural, one {# Clip heute} other {# Clips heute}}',
    fr: "{count, plural, one {# clip aujourd'hui} other {# clips aujourd'hui}}",
  },
  creating: {
    en: 'Creating clips',
    es: 'Creando clips',
    'pt-BR': 'Criando clipes',
    tr: 'Klip oluşturuyor',
    de: 'Erstellt Clips',
    fr: 'Crée des clips',
  },
  getStrovia: {
    en: 'Get Strovia',
    es: 'Consigue Strovia',
    'pt-BR': 'Baixe o Strovia',
    tr: "Strovia'i indir",
    de: 'Strovia holen',
    fr: 'Obtenir Strovia',
  },
});
