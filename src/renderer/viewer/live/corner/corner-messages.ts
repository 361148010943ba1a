/*
 * Holds the texts of the small player that stays in a corner of other screens: its label for
 * screen readers and the hints of its buttons and its grip.
 */
import { defineMessages } from '../../../../shared/words/message.ts';

/**
 * Only the label of the player takes a value, the streamer's name, which has to stay {name} in all
 * six languages. The text for showing the player again is both tooltip and accessible name of a
 * button that has nothing but an icon, so it must make sense by itself.
 */
export const cornerMessages = defineMessages({
  pipPlayer: {
    en: '{name}, picture in picture',
    es: '{name}, imagen en imagen',
    'pt-BR': '{name}, picture-in-picture',
    tr: '{name}, pencere içinde pencere',
    de: '{name}, Bild im Bild',
    fr: "{name}, image dans l'image",
  },
  hidePip: {
    en: 'Hide to the side',
    es: 'Ocultar a un lado',
    'pt-BR': 'Esconder na lateral',
    tr: 'Kenara gizle',
    de: 'An den Rand schieben',
    fr: 'Masquer sur le côté',
  },
  showPip: {
    en: 'Show picture in picture',
    es: 'Mostrar imagen en imagen',
    'pt-BR': 'Mostrar picture-in-picture',
    tr: 'Pencere içinde pencereyi göster',
    de: 'Bild im Bild anzeigen',
    fr: "Afficher l'image dans l'image",
  },
  backToViewer: {
    en: 'Back to the Viewer',
    es: 'Volver al Visor',
    'pt-BR': 'Voltar ao Visualizador',
    tr: 'İzleme ekranına dön',
    de: 'Zurück zum Zuschauen',
    fr: 'Retour à la Visionneuse',
  },
  closePip: {
    en: 'Close picture in picture',
    es: 'Cerrar imagen en imagen',
    'pt-BR': 'Fechar picture-in-picture',
    tr: 'Pencere içinde pencereyi kapat',
    de: 'Bild im Bild schließen',
    fr: "Fermer l'image dans l'image",
  },
  resizePip: {
    en: 'Drag to resize',
    es: 'Arrastra para cambiar el tamaño',
    'pt-BR': 'Arraste para redimensionar',
    tr: 'Boyutlandırmak için sürükle',
    de: 'Ziehen, um die Größe zu ändern',
    fr: 'Faites glisser pour redimensionner',
  },
});
