import { defineMessages } from '../../shared/words/message.ts';

export const colorPickerMessages = defineMessages({
  hue: {
    en: 'Hue',
    es: 'Tono',
    'pt-BR': 'Matiz',
    tr: 'Ton',
    de: 'Farbton',
    fr: 'Teinte',
  },
  area: {
    en: '{label} area',
    es: 'Área de {label}',
    'pt-BR': 'Área de {label}',
    tr: '{label} alanı',
    de: '{label}: Fläche',
    fr: '{label}\u00A0: zone',
  },
  value: {
    en: '{label} value',
    es: 'Valor de {label}',
    'pt-BR': 'Valor de {label}',
    tr: '{label} değeri',
    de: '{label}: Wert',
    fr: '{label}\u00A0: valeur',
  },
  presets: {
    en: '{label} presets',
    es: 'Colores predefinidos de {label}',
    'pt-BR': 'Cores predefinidas de {label}',
    tr: '{label} hazır renkleri',
    de: '{label}: Vorgaben',
    fr: '{label}\u00A0: préréglages',
  },
  formats: {
    en: 'Hex, rgb() or hsl()',
    es: 'Hex, rgb() o hsl()',
    'pt-BR': 'Hex, rgb() ou hsl()',
    tr: 'Hex, rgb() veya hsl()',
    de: 'Hex, rgb() oder hsl()',
    fr: 'Hex, rgb() ou hsl()',
  },
});
