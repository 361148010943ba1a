import { defineMessages } from '../../../../shared/words/message.ts';

export const designMessages = defineMessages({
  templateNotSaved: {
    en: "Couldn't save the template",
    es: 'No se pudo guardar la plantilla',
    'pt-BR': 'Não foi possível salvar o modelo',
    tr: 'Şablon kaydedilemedi',
    de: 'Die Vorlage konnte nicht gespeichert werden',
    fr: "Impossible d'enregistrer le modèle",
  },
});
