import { defineMessages } from '../../../shared/words/message.ts';

export const inspectorMessages = defineMessages({
  projectSettings: {
    en: 'Project settings and templates',
    es: 'Configuración del proyecto y plantillas',
    'pt-BR': 'Configurações do projeto e modelos',
    tr: 'Proje ayarları ve şablonlar',
    de: 'Projekteinstellungen und Vorlagen',
    fr: 'Paramètres du projet et modèles',
  },
  properties: {
    en: 'Properties',
    es: 'Propiedades',
    'pt-BR': 'Propriedades',
    tr: 'Özellikler',
    de: 'Eigenschaften',
    fr: 'Propriétés',
  },
  selectProperties: {
    en: 'Select a clip, caption, or audio track to edit its properties.',
    es: 'Selecciona un clip, un subtítulo o una pista de audio para editar sus propiedades.',
    'pt-BR': 'Selecione um clipe, uma legenda ou uma faixa de áudio para editar suas propriedades.',
    tr: 'Özelliklerini düzenlemek için bir klip, altyazı ya da ses seç.',
    de: 'Wähle einen Clip, Untertitel oder Ton aus, um seine Eigenschaften zu bearbeiten.',
    fr: 'Sélectionnez un clip, un sous-titre ou une piste audio pour modifier ses propriétés.',
  },
  inspectorPanels: {
    en: 'Inspector panels',
    es: 'Paneles del inspector',
    'pt-BR': 'Painéis do inspetor',
    tr: 'Özellik panelleri',
    de: 'Bereiche des Inspektors',
    fr: "Panneaux de l'inspecteur",
  },
  transitions: {
    en: 'Transitions',
    es: 'Transiciones',
    'pt-BR': 'Transições',
    tr: 'Geçişler',
    de: 'Übergänge',
    fr: 'Transitions',
  },
});
