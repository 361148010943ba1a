/*
 * Holds the sentences told while a video or a sound is being readied, waits for another file, or
 * could not be readied, each in six languages. The texts for the two kinds are picked through
 * COPY_TEXTS, which takes the video's sentence without a percentage from the common messages; that
 * is why only the sound has one here.
 */
import { defineMessages } from '../../../shared/words/message.ts';

/**
 * The percent sign belongs to the sentence, not to the value: with 40 the English ends in "40%"
 * and the Turkish in "%40". German and French put a no-break space before the sign, so that a line
 * never ends between the two.
 */
export const copyMessages = defineMessages({
  gettingVideoReadyPercent: {
    en: 'Getting this video ready… {percent}%',
    es: 'Preparando este video… {percent}%',
    'pt-BR': 'Preparando este vídeo… {percent}%',
    tr: 'Bu video hazırlanıyor… %{percent}',
    de: 'Dieses Video wird vorbereitet … {percent}\u00A0%',
    fr: 'Préparation de cette vidéo… {percent}\u00A0%',
  },
  gettingSoundReady: {
    en: 'Getting this sound ready…',
    es: 'Preparando este sonido…',
    'pt-BR': 'Preparando este som…',
    tr: 'Bu ses hazırlanıyor…',
    de: 'Dieser Ton wird vorbereitet …',
    fr: 'Préparation de ce son…',
  },
  gettingSoundReadyPercent: {
    en: 'Getting this sound ready… {percent}%',
    es: 'Preparando este sonido… {percent}%',
    'pt-BR': 'Preparando este som… {percent}%',
    tr: 'Bu ses hazırlanıyor… %{percent}',
    de: 'Dieser Ton wird vorbereitet … {percent}\u00A0%',
    fr: 'Préparation de ce son… {percent}\u00A0%',
  },
  waitingForOtherCopy: {
    en: 'Waiting for another file to get ready…',
    es: 'Esperando a que otro archivo esté listo…',
    'pt-BR': 'Esperando outro arquivo ficar pronto…',
    tr: 'Başka bir dosyanın hazırlanması bekleniyor…',
    de: 'Wartet auf eine andere Datei …',
    fr: "En attente d'un autre fichier…",
  },
  videoNotReady: {
    en: "Couldn't get this video ready to play",
    es: 'No se pudo preparar este video para reproducirlo',
    'pt-BR': 'Não foi possível preparar este vídeo para reprodução',
    tr: 'Bu video oynatılmaya hazırlanamadı',
    de: 'Dieses Video konnte nicht zum Abspielen vorbereitet werden',
    fr: 'Impossible de préparer cette vidéo pour la lecture',
  },
  soundNotReady: {
    en: "Couldn't get this sound ready to play",
    es: 'No se pudo preparar este sonido para reproducirlo',
    'pt-BR': 'Não foi possível preparar este som para reprodução',
    tr: 'Bu ses oynatılmaya hazırlanamadı',
    de: 'Dieser Ton konnte nicht zum Abspielen vorbereitet werden',
    fr: 'Impossible de préparer ce son pour la lecture',
  },
});
