/*
 * Holds the words of the VODs section in six languages: its title, and a label with a longer
 * explanation for each of its two switches. `VodsSection` looks them up by key and has them put
 * into the user's language. None of them has a placeholder, so they are used without values.
 */
import { defineMessages } from '../../../shared/words/message.ts';

/**
 * The ending 'Detail' is only a habit here: `VodsSection` writes out each key, whereas the live
 * capture section builds such keys from the switch's name. The detail for centring describes both
 * positions of the switch, so a change in either behaviour has to be told in each language. The
 * detail for `nextAfterClip` mentions the clip button by its word in all languages but French, and
 * has to follow if that word changes.
 */
export const vodsMessages = defineMessages({
  vods: {
    en: 'VODs',
    es: 'VOD',
    'pt-BR': 'VODs',
    tr: "VOD'lar",
    de: 'VODs',
    fr: 'VOD',
  },
  keepClipCentred: {
    en: 'Keep the clip centred while trimming',
    es: 'Mantener el clip centrado al recortar',
    'pt-BR': 'Manter o clipe centralizado ao cortar',
    tr: 'Kırparken klibi ortada tut',
    de: 'Clip beim Zuschneiden in der Mitte halten',
    fr: 'Garder le clip centré pendant la découpe',
  },
  keepClipCentredDetail: {
    en: 'After you drag an edge, the strip under the clip moves to put it back in the middle. Off, it stays where you left it.',
    es: 'Después de arrastrar un borde, la tira bajo el clip se mueve para volver a centrarlo. Si está apagado, se queda donde la dejaste.',
    'pt-BR':
      'Depois de arrastar uma borda, a faixa sob o clipe se move para centralizá-lo de novo. Desligado, ela fica onde você a deixou.',
    tr: 'Bir kenarı sürükledikten sonra klibin altındaki şerit, klibi yeniden ortaya almak için kayar. Kapalıyken bıraktığın yerde kalır.',
    de: 'Nachdem du einen Rand gezogen hast, rückt der Streifen unter dem Clip ihn wieder in die Mitte. Ausgeschaltet bleibt er, wo du ihn gelassen hast.',
    fr: "Après avoir déplacé un bord, la bande sous le clip bouge pour le remettre au milieu. Désactivé, elle reste où vous l'avez laissée.",
  },
  nextAfterClip: {
    en: 'Go to the next highlight after Clip',
    es: 'Ir al siguiente destacado después de clipear',
    'pt-BR': 'Ir para o próximo destaque depois de clipar',
    tr: "Klip'ten sonra sıradaki öne çıkana geç",
    de: 'Nach dem Clippen zum nächsten Highlight gehen',
    fr: 'Passer au temps fort suivant après un clip',
  },
  nextAfterClipDetail: {
    en: 'Clip adds it and opens the next one, with Undo for a few seconds.',
    es: 'El botón Clip lo agrega y abre el siguiente; puedes deshacerlo durante unos segundos.',
    'pt-BR': 'O botão Clipar o adiciona e abre o próximo, e dá para desfazer por alguns segundos.',
    tr: 'Klip düğmesi onu ekler ve sıradakini açar; birkaç saniye boyunca geri alabilirsin.',
    de: 'Clip fügt es hinzu und öffnet das nächste; ein paar Sekunden lang kannst du es rückgängig machen.',
    fr: "Le bouton l'ajoute et ouvre le suivant, avec quelques secondes pour annuler.",
  },
});
