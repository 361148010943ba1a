import { defineMessages } from '../../shared/words/message.ts';

export const returnPageMessages = defineMessages({
  openStrovia: {
    en: 'Open Strovia',
    es: 'Abrir Strovia',
    'pt-BR': 'Abrir o Strovia',
    tr: "Strovia'i aç",
    de: 'Strovia öffnen',
    fr: 'Ouvrir Strovia',
  },
  signedIn: {
    en: "You're signed in to Strovia. You can close this tab.",
    es: 'Iniciaste sesión en Strovia. Ya puedes cerrar esta pestaña.',
    'pt-BR': 'Você entrou no Strovia. Já pode fechar esta aba.',
    tr: "Strovia'e giriş yaptın. Bu sekmeyi kapatabilirsin.",
    de: 'Du bist bei Strovia angemeldet. Du kannst diesen Tab schließen.',
    fr: 'Connexion à Strovia réussie. Vous pouvez fermer cet onglet.',
  },
  linked: {
    en: 'Linked to your Strovia account. You can close this tab.',
    es: 'Vinculado a tu cuenta de Strovia. Ya puedes cerrar esta pestaña.',
    'pt-BR': 'Vinculado à sua conta do Strovia. Já pode fechar esta aba.',
    tr: 'Strovia hesabına bağlandı. Bu sekmeyi kapatabilirsin.',
    de: 'Mit deinem Strovia-Konto verknüpft. Du kannst diesen Tab schließen.',
    fr: 'Associé à votre compte Strovia. Vous pouvez fermer cet onglet.',
  },
});
