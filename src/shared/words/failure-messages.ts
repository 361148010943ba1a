import { defineMessages } from './message.ts';

export const failureMessages = defineMessages({
  diskFull: {
    en: "There isn't enough free space on this drive.",
    es: 'No hay suficiente espacio libre en esta unidad.',
    'pt-BR': 'Não há espaço livre suficiente nesta unidade.',
    tr: 'Bu sürücüde yeterli boş alan yok.',
    de: 'Auf diesem Laufwerk ist nicht genug Platz frei.',
    fr: "Il n'y a pas assez d'espace libre sur ce disque.",
  },
  noPermission: {
    en: "Strovia isn't allowed to save files in this folder.",
    es: 'Strovia no tiene permiso para guardar archivos en esta carpeta.',
    'pt-BR': 'O Strovia não tem permissão para salvar arquivos nesta pasta.',
    tr: "Strovia'in bu klasöre dosya kaydetme izni yok.",
    de: 'Strovia darf in diesem Ordner keine Dateien speichern.',
    fr: "Strovia n'a pas le droit d'enregistrer des fichiers dans ce dossier.",
  },
  notAllowed: {
    en: 'Allow Strovia to use this folder in System Settings → Privacy & Security → Files & Folders.',
    es: 'Permite que Strovia use esta carpeta en Ajustes del Sistema → Privacidad y seguridad → Archivos y carpetas.',
    'pt-BR':
      'Permita que o Strovia use esta pasta em Ajustes do Sistema → Privacidade e Segurança → Arquivos e Pastas.',
    tr: "Sistem Ayarları → Gizlilik ve Güvenlik → Dosyalar ve Klasörler'den Strovia'in bu klasörü kullanmasına izin ver.",
    de: 'Erlaube Strovia den Zugriff auf diesen Ordner unter Systemeinstellungen → Datenschutz & Sicherheit → Dateien & Ordner.',
    fr: 'Autorisez Strovia à utiliser ce dossier dans Réglages Système → Confidentialité et sécurité → Fichiers et dossiers.',
  },
  connection: {
    en: "Couldn't connect. Check your internet connection and try again.",
    es: 'No se pudo conectar. Revisa tu conexión a internet e inténtalo de nuevo.',
    'pt-BR': 'Não foi possível conectar. Verifique sua conexão com a internet e tente de novo.',
    tr: 'Bağlanılamadı. İnternet bağlantını kontrol edip tekrar dene.',
    de: 'Keine Verbindung möglich. Prüf deine Internetverbindung und versuch es noch einmal.',
    fr: 'Connexion impossible. Vérifiez votre connexion internet et réessayez.',
  },
  tools: {
    en: 'Strovia is still downloading its tools. Try again in a minute.',
    es: 'Strovia todavía está descargando sus herramientas. Inténtalo de nuevo en un minuto.',
    'pt-BR': 'O Strovia ainda está baixando as ferramentas. Tente de novo em um minuto.',
    tr: 'Strovia araçlarını hâlâ indiriyor. Bir dakika sonra tekrar dene.',
    de: 'Strovia lädt noch seine Werkzeuge herunter. Versuch es in einer Minute noch einmal.',
    fr: 'Strovia télécharge encore ses outils. Réessayez dans une minute.',
  },
  notInstalled: {
    en: "A program that this needs isn't installed: Strovia's README says which.",
    es: 'Falta un programa necesario para esto: el README de Strovia dice cuál.',
    'pt-BR': 'Falta um programa necessário para isto: o README do Strovia diz qual.',
    tr: "Bunun için gereken bir program kurulu değil: hangisi olduğu Strovia'in README dosyasında yazıyor.",
    de: 'Ein Programm, das dafür nötig ist, fehlt auf diesem Computer: Die README von Strovia nennt es.',
    fr: "Un programme nécessaire n'est pas installé\u00A0: le README de Strovia indique lequel.",
  },
  blocked: {
    en: "Your antivirus or security settings blocked Strovia's tools. Allow Strovia, then try again.",
    es: 'Tu antivirus o la configuración de seguridad bloquearon las herramientas de Strovia. Permite Strovia e inténtalo de nuevo.',
    'pt-BR':
      'Seu antivírus ou as configurações de segurança bloquearam as ferramentas do Strovia. Permita o Strovia e tente de novo.',
    tr: "Antivirüs programın ya da güvenlik ayarların Strovia'in araçlarını engelledi. Strovia'e izin verip tekrar dene.",
    de: 'Dein Virenschutz oder deine Sicherheitseinstellungen haben die Werkzeuge von Strovia blockiert. Erlaube Strovia und versuch es noch einmal.',
    fr: 'Votre antivirus ou vos paramètres de sécurité ont bloqué les outils de Strovia. Autorisez Strovia, puis réessayez.',
  },
});
