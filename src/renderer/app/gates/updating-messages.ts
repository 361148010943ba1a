import { defineMessages } from '../../../shared/words/message.ts';

export const updatingMessages = defineMessages({
  title: {
    en: 'Updating Strovia',
    es: 'Actualizando Strovia',
    'pt-BR': 'Atualizando o Strovia',
    tr: 'Strovia güncelleniyor',
    de: 'Strovia wird aktualisiert',
    fr: 'Mise à jour de Strovia',
  },
  downloading: {
    en: 'Downloading <b>{percent}%</b>',
    es: 'Descargando <b>{percent}%</b>',
    'pt-BR': 'Baixando <b>{percent}%</b>',
    tr: 'İndiriliyor <b>%{percent}</b>',
    de: 'Wird geladen <b>{percent} %</b>',
    fr: 'Téléchargement <b>{percent} %</b>',
  },
  downloadingLabel: {
    en: 'Downloading the update',
    es: 'Descargando la actualización',
    'pt-BR': 'Baixando a atualização',
    tr: 'Güncelleme indiriliyor',
    de: 'Update wird geladen',
    fr: 'Téléchargement de la mise à jour',
  },
  restarting: {
    en: 'Restarting…',
    es: 'Reiniciando…',
    'pt-BR': 'Reiniciando…',
    tr: 'Yeniden başlatılıyor…',
    de: 'Wird neu gestartet …',
    fr: 'Redémarrage…',
  },
  why: {
    en: 'Version {version} fixes a problem in this one. Strovia reopens by itself.',
    es: 'La versión {version} corrige un problema de esta. Strovia se vuelve a abrir solo.',
    'pt-BR': 'A versão {version} corrige um problema desta. O Strovia reabre sozinho.',
    tr: '{version} sürümü bu sürümdeki bir sorunu düzeltiyor. Strovia kendiliğinden yeniden açılır.',
    de: 'Version {version} behebt ein Problem dieser Version. Strovia öffnet sich danach von selbst.',
    fr: 'La version {version} corrige un problème de celle-ci. Strovia se rouvre tout seul.',
  },
});
