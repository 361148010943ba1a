/*
 * Keeps the wordings for adding fonts in six languages: two label the file chooser, and four are
 * the reasons `addGoogleFont` gives when it refuses a family.
 */
import { defineMessages } from '../../shared/words/message.ts';

export const fontMessages = defineMessages({
  addFonts: {
    en: 'Add fonts',
    es: 'Agregar fuentes',
    'pt-BR': 'Adicionar fontes',
    tr: 'Yazı tipi ekle',
    de: 'Schriftarten hinzufügen',
    fr: 'Ajouter des polices',
  },
  fonts: {
    en: 'Fonts',
    es: 'Fuentes',
    'pt-BR': 'Fontes',
    tr: 'Yazı tipleri',
    de: 'Schriftarten',
    fr: 'Polices',
  },
  typeFamily: {
    en: 'Type a Google Fonts family name',
    es: 'Escribe el nombre de una familia de Google Fonts',
    'pt-BR': 'Digite o nome de uma família do Google Fonts',
    tr: 'Bir Google Fonts yazı tipi ailesi adı yaz',
    de: 'Gib den Namen einer Google-Fonts-Schriftfamilie ein',
    fr: "Saisissez le nom d'une famille Google Fonts",
  },
  noFamily: {
    en: 'Google Fonts has no family called “{family}”',
    es: 'Google Fonts no tiene ninguna familia llamada “{family}”',
    'pt-BR': 'O Google Fonts não tem nenhuma família chamada “{family}”',
    tr: "Google Fonts'ta “{family}” adında bir aile yok",
    de: 'Google Fonts hat keine Schriftfamilie namens „{family}“',
    fr: "Google Fonts n'a aucune famille nommée «\u00A0{family}\u00A0»",
  },
  noLatin: {
    en: '“{family}” has no Latin letters',
    es: '“{family}” no tiene letras latinas',
    'pt-BR': '“{family}” não tem letras latinas',
    tr: '“{family}” ailesinde Latin harfleri yok',
    de: '„{family}“ hat keine lateinischen Buchstaben',
    fr: "«\u00A0{family}\u00A0» n'a pas de lettres latines",
  },
  unreachable: {
    en: "Couldn't reach Google Fonts. Check the connection",
    es: 'No se pudo conectar con Google Fonts. Revisa la conexión',
    'pt-BR': 'Não foi possível acessar o Google Fonts. Verifique a conexão',
    tr: "Google Fonts'a ulaşılamadı. Bağlantını kontrol et",
    de: 'Google Fonts ist nicht erreichbar. Prüfe die Verbindung',
    fr: 'Impossible de joindre Google Fonts. Vérifiez la connexion',
  },
});
