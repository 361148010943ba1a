import { defineMessages } from '../../shared/words/message.ts';

export const moveToApplicationsMessages = defineMessages({
  title: {
    en: 'Move Strovia to Applications?',
    es: '¿Mover Strovia a Aplicaciones?',
    'pt-BR': 'Mover o Strovia para Aplicativos?',
    tr: "Strovia Uygulamalar'a taşınsın mı?",
    de: 'Strovia in „Programme“ verschieben?',
    fr: 'Déplacer Strovia dans Applications ?',
  },
  detail: {
    en: 'Strovia can only update itself from your Applications folder. Moving takes a few seconds, then it opens again.',
    es: 'Strovia solo puede actualizarse desde tu carpeta Aplicaciones. Moverlo tarda unos segundos y luego se vuelve a abrir.',
    'pt-BR':
      'O Strovia só consegue se atualizar a partir da sua pasta Aplicativos. Mover leva alguns segundos e depois ele abre de novo.',
    tr: 'Strovia kendini yalnızca Uygulamalar klasöründen güncelleyebilir. Taşımak birkaç saniye sürer, sonra yeniden açılır.',
    de: 'Strovia kann sich nur aus deinem Ordner „Programme“ aktualisieren. Das Verschieben dauert ein paar Sekunden, dann öffnet es sich wieder.',
    fr: 'Strovia ne peut se mettre à jour que depuis votre dossier Applications. Le déplacement prend quelques secondes, puis il se rouvre.',
  },
  move: {
    en: 'Move to Applications',
    es: 'Mover a Aplicaciones',
    'pt-BR': 'Mover para Aplicativos',
    tr: "Uygulamalar'a taşı",
    de: 'In „Programme“ verschieben',
    fr: 'Déplacer dans Applications',
  },
  dontAskAgain: {
    en: "Don't ask again",
    es: 'No volver a preguntar',
    'pt-BR': 'Não perguntar de novo',
    tr: 'Bir daha sorma',
    de: 'Nicht mehr fragen',
    fr: 'Ne plus demander',
  },
  failed: {
    en: "Couldn't move Strovia to Applications",
    es: 'No se pudo mover Strovia a Aplicaciones',
    'pt-BR': 'Não foi possível mover o Strovia para Aplicativos',
    tr: "Strovia Uygulamalar'a taşınamadı",
    de: 'Strovia konnte nicht in „Programme“ verschoben werden',
    fr: 'Impossible de déplacer Strovia dans Applications',
  },
  failedDetail: {
    en: 'Drag Strovia into your Applications folder, then open it from there.',
    es: 'Arrastra Strovia a tu carpeta Aplicaciones y ábrelo desde ahí.',
    'pt-BR': 'Arraste o Strovia para a sua pasta Aplicativos e abra-o de lá.',
    tr: "Strovia'i Uygulamalar klasörüne sürükle ve oradan aç.",
    de: 'Zieh Strovia in deinen Ordner „Programme“ und öffne es von dort.',
    fr: 'Faites glisser Strovia dans votre dossier Applications, puis ouvrez-le depuis ce dossier.',
  },
});
