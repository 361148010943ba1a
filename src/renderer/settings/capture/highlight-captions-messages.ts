/*
 * Holds the title and the weekly hours row of the highlight captions section in six languages. The
 * names of the caption styles and switches come from elsewhere.
 */
import { defineMessages } from '../../../shared/words/message.ts';

/**
 * `{hours}` is filled in by the section from `knownWeekHours()`. The placeholder has to be spelled
 * the same in each language and in that call.
 */
export const highlightCaptionsMessages = defineMessages({
  highlightCaptions: {
    en: 'Highlight captions',
    es: 'Textos de los destacados',
    'pt-BR': 'Legendas dos destaques',
    tr: 'Öne çıkanların açıklamaları',
    de: 'Texte der Highlights',
    fr: 'Légendes des temps forts',
  },
  highlightsWeek: {
    en: 'Highlights each week',
    es: 'Destacados cada semana',
    'pt-BR': 'Destaques por semana',
    tr: 'Haftalık öne çıkanlar',
    de: 'Highlights pro Woche',
    fr: 'Temps forts chaque semaine',
  },
  highlightsWeekDetail: {
    en: 'You can find highlights in {hours} hours of VODs a week.',
    es: 'Puedes buscar momentos destacados en {hours} horas de VOD por semana.',
    'pt-BR': 'Você pode encontrar destaques em {hours} horas de VODs por semana.',
    tr: 'Haftada {hours} saatlik VOD içinde öne çıkanları bulabilirsin.',
    de: 'Du kannst pro Woche in {hours} Stunden VODs nach Highlights suchen.',
    fr: 'Vous pouvez trouver les temps forts de {hours} heures de VOD par semaine.',
  },
});
