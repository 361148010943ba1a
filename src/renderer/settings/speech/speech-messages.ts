import { defineMessages } from '../../../shared/words/message.ts';

export const speechMessages = defineMessages({
  captionsLanguageApp: {
    en: 'Same as Strovia ({language})',
    es: 'Igual que Strovia ({language})',
    'pt-BR': 'Igual ao Strovia ({language})',
    tr: 'Strovia ile aynı ({language})',
    de: 'Wie Strovia ({language})',
    fr: 'Comme Strovia ({language})',
  },
  captionsLanguageDetail: {
    en: "The language your clips' captions are written in. A clip can use another in the Editor.",
    es: 'El idioma en que se escriben los subtítulos de tus clips. Un clip puede usar otro en el Editor.',
    'pt-BR': 'O idioma em que as legendas dos seus clipes são escritas. Um clipe pode usar outro no Editor.',
    tr: "Kliplerinin altyazılarının yazıldığı dil. Bir klip, Düzenleyici'de başka bir dil kullanabilir.",
    de: 'Die Sprache, in der die Untertitel deiner Clips geschrieben werden. Im Editor kann ein Clip eine andere verwenden.',
    fr: "La langue des sous-titres de vos clips. Un clip peut en utiliser une autre dans l'Éditeur.",
  },
  captionsOnGraphicsCard: {
    en: 'Captions on the graphics card',
    es: 'Subtítulos con la tarjeta gráfica',
    'pt-BR': 'Legendas na placa de vídeo',
    tr: 'Altyazılar ekran kartında',
    de: 'Untertitel auf der Grafikkarte',
    fr: 'Sous-titres sur la carte graphique',
  },
  captionsOnGraphicsCardDetail: {
    en: "Much faster captions. If the graphics card can't, Strovia uses the processor.",
    es: 'Subtítulos mucho más rápidos. Si la tarjeta gráfica no puede, Strovia usa el procesador.',
    'pt-BR': 'Legendas muito mais rápidas. Se a placa de vídeo não conseguir, o Strovia usa o processador.',
    tr: 'Çok daha hızlı altyazılar. Ekran kartı yapamazsa Strovia işlemciyi kullanır.',
    de: 'Viel schnellere Untertitel. Kann die Grafikkarte das nicht, nimmt Strovia den Prozessor.',
    fr: 'Des sous-titres bien plus rapides. Si la carte graphique ne peut pas, Strovia utilise le processeur.',
  },
});
