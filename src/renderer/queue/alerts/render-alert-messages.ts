import { defineMessages } from '../../../shared/words/message.ts';

export const renderAlertMessages = defineMessages({
  rendering: {
    en: 'Rendering · {percent}%',
    es: 'Renderizando · {percent} %',
    'pt-BR': 'Renderizando · {percent}%',
    tr: 'Render alınıyor · %{percent}',
    de: 'Wird gerendert · {percent} %',
    fr: 'Rendu en cours · {percent} %',
  },
  saved: {
    en: 'Saved',
    es: 'Guardado',
    'pt-BR': 'Salvo',
    tr: 'Kaydedildi',
    de: 'Gespeichert',
    fr: 'Enregistré',
  },
  savedSize: {
    en: 'Saved · {size}',
    es: 'Guardado · {size}',
    'pt-BR': 'Salvo · {size}',
    tr: 'Kaydedildi · {size}',
    de: 'Gespeichert · {size}',
    fr: 'Enregistré · {size}',
  },
  toQueue: {
    en: 'Move to the queue',
    es: 'Mover a la cola de renderizado',
    'pt-BR': 'Mover para a fila de renderização',
    tr: 'Render sırasına taşı',
    de: 'In die Render-Warteschlange verschieben',
    fr: 'Déplacer vers la file de rendu',
  },
  showFileOf: {
    en: 'Show {name}',
    es: 'Mostrar {name}',
    'pt-BR': 'Mostrar {name}',
    tr: '{name} göster',
    de: '{name} anzeigen',
    fr: 'Afficher {name}',
  },
  play: {
    en: 'Play',
    es: 'Reproducir',
    'pt-BR': 'Reproduzir',
    tr: 'Oynat',
    de: 'Abspielen',
    fr: 'Lire',
  },
});
