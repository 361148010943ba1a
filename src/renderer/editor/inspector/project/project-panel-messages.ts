import { defineMessages } from '../../../../shared/words/message.ts';

export const projectPanelMessages = defineMessages({
  unlockGraphics: {
    en: 'Unlock graphics',
    es: 'Liberar gráficos',
    'pt-BR': 'Liberar gráficos',
    tr: 'Grafikleri serbest bırak',
    de: 'Grafiken freigeben',
    fr: 'Libérer les éléments',
  },
  unlockGraphicsHelp: {
    en: "Lets text, captions, shapes and images be dragged past the edges of the video, where they're cut off, as in the video. When it's off, they stay inside the video. It turns on again when Strovia restarts.",
    es: 'Permite arrastrar textos, subtítulos, formas e imágenes más allá de los bordes del video, donde se cortan igual que en el video. Desactivado, se quedan dentro del video. Se activa de nuevo al reiniciar Strovia.',
    'pt-BR':
      'Permite arrastar textos, legendas, formas e imagens para além das bordas do vídeo, onde são cortados, como no vídeo. Desativado, eles ficam dentro do vídeo. Ativa de novo quando o Strovia reinicia.',
    tr: 'Metinlerin, altyazıların, şekillerin ve resimlerin videonun kenarlarından taşmasına izin verir; taşan kısım, videoda olduğu gibi kesilir. Kapalıyken videonun içinde kalırlar. Strovia yeniden başladığında tekrar açılır.',
    de: 'Texte, Untertitel, Formen und Bilder lassen sich über den Rand des Videos hinausziehen, wo sie wie im Video abgeschnitten werden. Ist es aus, bleiben sie im Video. Beim nächsten Start von Strovia ist es wieder an.',
    fr: 'Permet de faire glisser textes, sous-titres, formes et images au-delà des bords de la vidéo, où ils sont coupés, comme dans la vidéo. Désactivé, ils restent dans la vidéo. Se réactive au redémarrage de Strovia.',
  },
  aspectRatio: {
    en: 'Aspect ratio',
    es: 'Relación de aspecto',
    'pt-BR': 'Proporção',
    tr: 'En boy oranı',
    de: 'Seitenverhältnis',
    fr: "Format d'image",
  },
  videoFill: {
    en: 'Video fill',
    es: 'Relleno del video',
    'pt-BR': 'Preenchimento do vídeo',
    tr: 'Video dolgusu',
    de: 'Videohintergrund',
    fr: 'Remplissage de la vidéo',
  },
  master: {
    en: 'Master',
    es: 'General',
    'pt-BR': 'Geral',
    tr: 'Genel',
    de: 'Gesamt',
    fr: 'Général',
  },
  masterVolume: {
    en: 'Master volume',
    es: 'Volumen general',
    'pt-BR': 'Volume geral',
    tr: 'Genel ses düzeyi',
    de: 'Gesamtlautstärke',
    fr: 'Volume général',
  },
  videoScaling: {
    en: 'Video scaling',
    es: 'Escalado del video',
    'pt-BR': 'Escala do vídeo',
    tr: 'Video ölçekleme',
    de: 'Videoskalierung',
    fr: "Mise à l'échelle de la vidéo",
  },
  videoScaleManual: {
    en: 'Manual',
    es: 'Manual',
    'pt-BR': 'Manual',
    tr: 'Elle',
    de: 'Von Hand',
    fr: 'Manuel',
  },
});
