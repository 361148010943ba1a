import { defineMessages } from '../../shared/words/message.ts';

const name = (text: string) => ({ en: text, es: text, 'pt-BR': text, tr: text, de: text, fr: text });

export const themeMessages = defineMessages({
  themes: { en: 'Themes', es: 'Temas', 'pt-BR': 'Temas', tr: 'Temalar', de: 'Designs', fr: 'Thèmes' },
  themeVelvet: name('Velvet'),
  themePrism: name('Prism'),
  themeOnyx: name('Onyx'),
  themeSlate: name('Slate'),
  accent: {
    en: 'Accent',
    es: 'Color de énfasis',
    'pt-BR': 'Cor de destaque',
    tr: 'Vurgu rengi',
    de: 'Akzentfarbe',
    fr: "Couleur d'accent",
  },
  accentDetail: {
    en: 'Main buttons, anything switched on or picked, sliders and the playhead, in any theme.',
    es: 'Botones principales, todo lo activado o elegido, los deslizadores y el cabezal, en cualquier tema.',
    'pt-BR':
      'Botões principais, tudo que está ativado ou escolhido, os controles deslizantes e o indicador de reprodução, em qualquer tema.',
    tr: 'Ana düğmeler, açık ya da seçili olan her şey, kaydırıcılar ve oynatma imleci; her temada.',
    de: 'Hauptschaltflächen, alles Eingeschaltete oder Gewählte, Regler und der Abspielkopf, in jedem Design.',
    fr: 'Boutons principaux, tout ce qui est activé ou choisi, curseurs et tête de lecture, dans tous les thèmes.',
  },
  accentOwn: {
    en: "The theme's own",
    es: 'El del tema',
    'pt-BR': 'A do tema',
    tr: 'Temanın kendi rengi',
    de: 'Die des Designs',
    fr: 'Celle du thème',
  },
  accentCustom: {
    en: 'Custom',
    es: 'Personalizado',
    'pt-BR': 'Personalizada',
    tr: 'Özel',
    de: 'Eigene',
    fr: 'Personnalisée',
  },
  colourWhite: { en: 'White', es: 'Blanco', 'pt-BR': 'Branco', tr: 'Beyaz', de: 'Weiß', fr: 'Blanc' },
  colourCyan: { en: 'Cyan', es: 'Cian', 'pt-BR': 'Ciano', tr: 'Camgöbeği', de: 'Cyan', fr: 'Cyan' },
  colourBlue: { en: 'Blue', es: 'Azul', 'pt-BR': 'Azul', tr: 'Mavi', de: 'Blau', fr: 'Bleu' },
  colourIndigo: { en: 'Indigo', es: 'Índigo', 'pt-BR': 'Índigo', tr: 'Çivit mavisi', de: 'Indigo', fr: 'Indigo' },
  colourViolet: { en: 'Violet', es: 'Violeta', 'pt-BR': 'Violeta', tr: 'Mor', de: 'Violett', fr: 'Violet' },
  colourPink: { en: 'Pink', es: 'Rosa', 'pt-BR': 'Rosa', tr: 'Pembe', de: 'Rosa', fr: 'Rose' },
  colourRed: { en: 'Red', es: 'Rojo', 'pt-BR': 'Vermelho', tr: 'Kırmızı', de: 'Rot', fr: 'Rouge' },
  colourOrange: { en: 'Orange', es: 'Naranja', 'pt-BR': 'Laranja', tr: 'Turuncu', de: 'Orange', fr: 'Orange' },
  colourAmber: { en: 'Amber', es: 'Ámbar', 'pt-BR': 'Âmbar', tr: 'Kehribar', de: 'Bernstein', fr: 'Ambre' },
  colourYellow: { en: 'Yellow', es: 'Amarillo', 'pt-BR': 'Amarelo', tr: 'Sarı', de: 'Gelb', fr: 'Jaune' },
  colourGreen: { en: 'Green', es: 'Verde', 'pt-BR': 'Verde', tr: 'Yeşil', de: 'Grün', fr: 'Vert' },
  colourTeal: {
    en: 'Teal',
    es: 'Verde azulado',
    'pt-BR': 'Verde-azulado',
    tr: 'Petrol mavisi',
    de: 'Blaugrün',
    fr: 'Bleu sarcelle',
  },
});
