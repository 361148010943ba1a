/*
 * Holds the texts for a sign-in, or the linking of a further login, that ends without success,
 * each in the same six languages. The entries are passed around as message objects: finishSignIn
 * returns unfinished to its caller, while tellFailure hands the same entry to signInErrorFields,
 * which translates it for the status. That function tells a breakdown by object identity, so pass
 * on the entry itself; a copy with equal words would lose the failed flag. Of the entries here,
 * unfinished and linkUnfinished count as breakdowns, and the others are reported without that
 * flag.
 */
import { defineMessages } from '../../shared/words/message.ts';

export const signInMessages = defineMessages({
  linkRequired: {
    en: 'Sign in with your existing login, then link this one in Settings → Account.',
    es: 'Inicia sesión con tu método actual y vincula este en Ajustes → Cuenta.',
    'pt-BR': 'Entre com seu login atual e vincule este em Configurações → Conta.',
    tr: 'Mevcut giriş yönteminle giriş yap, ardından bunu Ayarlar → Hesap bölümünden bağla.',
    de: 'Melde dich mit deiner bisherigen Anmeldung an und verknüpfe diese unter Einstellungen → Konto.',
    fr: 'Connectez-vous avec votre méthode actuelle, puis associez celle-ci dans Paramètres → Compte.',
  },
  cancelled: {
    en: 'Sign-in was cancelled.',
    es: 'Se canceló el inicio de sesión.',
    'pt-BR': 'O login foi cancelado.',
    tr: 'Giriş iptal edildi.',
    de: 'Die Anmeldung wurde abgebrochen.',
    fr: 'La connexion a été annulée.',
  },
  unfinished: {
    en: "Sign-in didn't finish. Try again.",
    es: 'El inicio de sesión no terminó. Inténtalo de nuevo.',
    'pt-BR': 'O login não foi concluído. Tente de novo.',
    tr: 'Giriş tamamlanmadı. Tekrar dene.',
    de: 'Die Anmeldung wurde nicht abgeschlossen. Versuch es noch einmal.',
    fr: "La connexion n'a pas abouti. Réessayez.",
  },
  linkCancelled: {
    en: 'Linking was cancelled.',
    es: 'Se canceló la vinculación.',
    'pt-BR': 'A vinculação foi cancelada.',
    tr: 'Bağlama iptal edildi.',
    de: 'Die Verknüpfung wurde abgebrochen.',
    fr: "L'association a été annulée.",
  },
  linkUnfinished: {
    en: "Linking didn't finish. Try again.",
    es: 'La vinculación no terminó. Inténtalo de nuevo.',
    'pt-BR': 'A vinculação não foi concluída. Tente de novo.',
    tr: 'Bağlama tamamlanmadı. Tekrar dene.',
    de: 'Die Verknüpfung wurde nicht abgeschlossen. Versuch es noch einmal.',
    fr: "L'association n'a pas abouti. Réessayez.",
  },
  linkedElsewhere: {
    en: 'That {provider} login already belongs to another Strovia account.',
    es: 'Ese inicio de sesión con {provider} ya pertenece a otra cuenta de Strovia.',
    'pt-BR': 'Esse login com {provider} já pertence a outra conta do Strovia.',
    tr: 'Bu {provider} girişi zaten başka bir Strovia hesabına ait.',
    de: 'Diese {provider}-Anmeldung gehört schon zu einem anderen Strovia-Konto.',
    fr: 'Cette connexion {provider} appartient déjà à un autre compte Strovia.',
  },
  linkedElsewhereTo: {
    en: 'That {provider} login is already on @{owner}’s account.',
    es: 'Ese inicio de sesión con {provider} ya está en la cuenta de @{owner}.',
    'pt-BR': 'Esse login com {provider} já está na conta de @{owner}.',
    tr: 'Bu {provider} girişi zaten @{owner} hesabında.',
    de: 'Diese {provider}-Anmeldung gehört schon zum Konto von @{owner}.',
    fr: 'Cette connexion {provider} est déjà sur le compte de @{owner}.',
  },
  linkedElsewhereOnly: {
    en: 'That {provider} login is another Strovia account’s only login, so it can’t be moved here. Sign in to that account and link another login there first.',
    es: 'Ese inicio de sesión con {provider} es el único de otra cuenta de Strovia, así que no se puede mover aquí. Entra en esa cuenta y vincula otro allí primero.',
    'pt-BR':
      'Esse login com {provider} é o único de outra conta do Strovia, então não dá para movê-lo para cá. Entre nessa conta e vincule outro login lá primeiro.',
    tr: 'Bu {provider} girişi başka bir Strovia hesabının tek giriş yöntemi, bu yüzden buraya taşınamaz. Önce o hesaba giriş yapıp orada başka bir giriş yöntemi bağla.',
    de: 'Diese {provider}-Anmeldung ist die einzige eines anderen Strovia-Kontos und kann deshalb nicht hierher verschoben werden. Melde dich dort an und verknüpfe zuerst eine weitere Anmeldung.',
    fr: 'Cette connexion {provider} est la seule d’un autre compte Strovia, elle ne peut donc pas être déplacée ici. Connectez-vous à ce compte et associez d’abord une autre méthode de connexion.',
  },
  linkedElsewhereOnlyTo: {
    en: 'That {provider} login is @{owner}’s only login, so it can’t be moved here. Sign in as @{owner} and link another login there first.',
    es: 'Ese inicio de sesión con {provider} es el único de @{owner}, así que no se puede mover aquí. Entra como @{owner} y vincula otro allí primero.',
    'pt-BR':
      'Esse login com {provider} é o único de @{owner}, então não dá para movê-lo para cá. Entre como @{owner} e vincule outro login lá primeiro.',
    tr: 'Bu {provider} girişi @{owner} hesabının tek giriş yöntemi, bu yüzden buraya taşınamaz. Önce @{owner} olarak giriş yapıp orada başka bir giriş yöntemi bağla.',
    de: 'Diese {provider}-Anmeldung ist die einzige von @{owner} und kann deshalb nicht hierher verschoben werden. Melde dich als @{owner} an und verknüpfe dort zuerst eine weitere Anmeldung.',
    fr: 'Cette connexion {provider} est la seule de @{owner}, elle ne peut donc pas être déplacée ici. Connectez-vous en tant que @{owner} et associez d’abord une autre méthode de connexion.',
  },
});
