import { defineMessages } from '../../shared/words/message.ts';

export const downloadMessages = defineMessages({
  serverAnswered: {
    en: 'The server answered {status}',
    es: 'El servidor respondió {status}',
    'pt-BR': 'O servidor respondeu {status}',
    tr: 'Sunucu {status} yanıtını verdi',
    de: 'Der Server antwortete mit {status}',
    fr: 'Le serveur a répondu {status}',
  },
  wrongSize: {
    en: 'Got {received} bytes, expected {expected}. Try again',
    es: 'Llegaron {received} bytes de {expected}. Inténtalo de nuevo',
    'pt-BR': 'Chegaram {received} bytes de {expected}. Tente de novo',
    tr: '{expected} bayt yerine {received} bayt geldi. Tekrar dene',
    de: '{received} statt {expected} Bytes empfangen. Versuch es noch einmal',
    fr: '{received} octets reçus sur {expected}. Réessayez',
  },
  checksum: {
    en: "The file didn't match its checksum. Try again",
    es: 'El archivo no coincide con su suma de verificación. Inténtalo de nuevo',
    'pt-BR': 'O arquivo não confere com a soma de verificação. Tente de novo',
    tr: 'Dosya sağlama toplamıyla eşleşmedi. Tekrar dene',
    de: 'Die Datei passt nicht zu ihrer Prüfsumme. Versuch es noch einmal',
    fr: 'Le fichier ne correspond pas à sa somme de contrôle. Réessayez',
  },
});
