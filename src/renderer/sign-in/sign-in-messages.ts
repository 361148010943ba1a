import { defineMessages } from '../../shared/words/message.ts';

/** The sign-in and username screens; why a sign-in failed stands in the shared table of the same name. */
export const signInMessages = defineMessages({
  signInWith: {
    en: 'Sign in with',
    es: 'Iniciar sesión con',
    'pt-BR': 'Entrar com',
    tr: 'Giriş yöntemi',
    de: 'Anmelden mit',
    fr: 'Se connecter avec',
  },
  continueInBrowser: {
    en: 'Continue in your browser',
    es: 'Continúa en tu navegador',
    'pt-BR': 'Continue no seu navegador',
    tr: 'Tarayıcında devam et',
    de: 'Mach in deinem Browser weiter',
    fr: 'Continuez dans votre navigateur',
  },
  notYou: {
    en: 'Not you?',
    es: '¿No eres tú?',
    'pt-BR': 'Não é você?',
    tr: 'Sen değil misin?',
    de: 'Bist du das nicht?',
    fr: "Ce n'est pas vous\u00A0?",
  },
  link: {
    en: 'Link',
    es: 'Vincular',
    'pt-BR': 'Vincular',
    tr: 'Bağla',
    de: 'Verknüpfen',
    fr: 'Associer',
  },
  linkProvider: {
    en: 'Link {provider}',
    es: 'Vincular {provider}',
    'pt-BR': 'Vincular {provider}',
    tr: '{provider} girişini bağla',
    de: '{provider} verknüpfen',
    fr: 'Associer {provider}',
  },
  chooseTitle: {
    en: 'Choose your username',
    es: 'Elige tu nombre de usuario',
    'pt-BR': 'Escolha seu nome de usuário',
    tr: 'Kullanıcı adını seç',
    de: 'Wähl deinen Benutzernamen',
    fr: 'Choisissez votre nom d’utilisateur',
  },
  chooseRules: {
    en: '3–24 letters, numbers or _. It can’t be changed later.',
    es: 'De 3 a 24 letras, números o _. No se puede cambiar después.',
    'pt-BR': 'De 3 a 24 letras, números ou _. Não dá para mudar depois.',
    tr: '3–24 harf, rakam veya _. Sonradan değiştirilemez.',
    de: '3–24 Buchstaben, Ziffern oder _. Lässt sich später nicht ändern.',
    fr: '3 à 24 lettres, chiffres ou _. Il ne pourra plus être modifié.',
  },
  chooseContinue: {
    en: 'Continue',
    es: 'Continuar',
    'pt-BR': 'Continuar',
    tr: 'Devam et',
    de: 'Weiter',
    fr: 'Continuer',
  },
});
