import type en from '../../en/plugins/install.ts'

const texts: Record<keyof typeof en, string> = {
  'plugins.install.configHint': 'Ce dont le plugin a besoin pour fonctionner.',
  'plugins.install.configHintSensitive': 'Les secrets ne vont que vers le cloud et ne s’affichent plus jamais.',
  'plugins.install.configuration': 'Réglages',
  'plugins.install.email.accountLabel': 'Compte',
  'plugins.install.email.cautionBadge': 'Limité',
  'plugins.install.email.editAdvanced': 'Modifier',
  'plugins.install.email.emailLabel': 'Adresse e-mail',
  'plugins.install.email.guideBody':
    'Choisis ton fournisseur ou tape ton adresse : les serveurs se remplissent seuls. Beaucoup de fournisseurs demandent un mot de passe d’application.',
  'plugins.install.email.guideTitle': 'Connecter une boîte mail',
  'plugins.install.email.hideAdvanced': 'Terminé',
  'plugins.install.email.hints.aol': 'AOL demande un mot de passe d’application, à créer dans la sécurité du compte.',
  'plugins.install.email.hints.att': 'AT&T demande une clé de messagerie sécurisée à la place du mot de passe.',
  'plugins.install.email.hints.custom':
    'Utilise les serveurs et le mot de passe que ton fournisseur indique pour IMAP et SMTP.',
  'plugins.install.email.hints.fastmail': 'Fastmail demande un mot de passe d’application avec accès aux e-mails.',
  'plugins.install.email.hints.frontier':
    'La messagerie Frontier passe par Yahoo : utilise un mot de passe d’application créé là-bas.',
  'plugins.install.email.hints.gmail':
    'Gmail demande un mot de passe d’application. Active d’abord la validation en deux étapes.',
  'plugins.install.email.hints.icloud':
    'iCloud demande un mot de passe pour application, à créer dans ton compte Apple.',
  'plugins.install.email.hints.mailcom': 'mail.com accepte d’autres programmes une fois IMAP activé dans ses réglages.',
  'plugins.install.email.hints.outlook':
    'Beaucoup de comptes Outlook n’acceptent plus le mot de passe depuis d’autres programmes.',
  'plugins.install.email.hints.standardPassword': 'Utilise le mot de passe de ta boîte mail.',
  'plugins.install.email.hints.virginmedia':
    'Virgin Media peut demander un mot de passe d’application, à créer dans les réglages de la boîte.',
  'plugins.install.email.hints.xfinity':
    'Autorise d’abord l’accès d’autres programmes dans les réglages de la messagerie Xfinity.',
  'plugins.install.email.hints.yahoo':
    'Yahoo demande un mot de passe d’application, à créer dans la sécurité du compte.',
  'plugins.install.email.hints.yandex':
    'Yandex demande un mot de passe d’application et l’accès IMAP activé dans ses réglages.',
  'plugins.install.email.hints.zoho':
    'Active IMAP dans Zoho Mail. Avec la validation en deux étapes, utilise un mot de passe d’application.',
  'plugins.install.email.imapHostLabel': 'Serveur entrant (IMAP)',
  'plugins.install.email.imapPortLabel': 'Port entrant',
  'plugins.install.email.otherProviders': 'Autres fournisseurs',
  'plugins.install.email.otherProvidersBadge': '23 autres',
  'plugins.install.email.otherProvidersDescription': 'Orange, IONOS, Zoho…',
  'plugins.install.email.otherProvidersNoResults': 'Aucun fournisseur de ce nom. Choisis « Mes serveurs ».',
  'plugins.install.email.otherProvidersPlaceholder': 'Choisir un fournisseur',
  'plugins.install.email.otherProvidersSearch': 'Rechercher par nom ou domaine',
  'plugins.install.email.outlookCaution':
    'Outlook n’accepte un mot de passe que si ton organisation le permet encore. Teste la connexion avant de t’y fier.',
  'plugins.install.email.passwordLabel': 'Mot de passe',
  'plugins.install.email.providerLabel': 'Fournisseur',
  'plugins.install.email.providers.custom': 'Mes serveurs',
  'plugins.install.email.providers.customDescription': 'Saisir IMAP et SMTP',
  'plugins.install.email.security': 'Sécurité',
  'plugins.install.email.serverSettings': 'Serveurs',
  'plugins.install.email.smtpHostLabel': 'Serveur sortant (SMTP)',
  'plugins.install.email.smtpPortLabel': 'Port sortant',
  'plugins.install.email.tlsDisabled': 'Non chiffré',
  'plugins.install.email.tlsEnabled': 'TLS',
  'plugins.install.email.tlsLabel': 'Chiffrer la connexion (TLS)',
  'plugins.install.fieldPlaceholder': 'Saisir {{field}}',
  'plugins.install.github.accessToken': 'Jeton d’accès',
  'plugins.install.github.accessTokenHint':
    'Solution de secours. Utilise un jeton d’accès personnel GitHub si tu ne veux pas de la connexion en un clic.',
  'plugins.install.github.defaultRepo': 'Dépôt par défaut',
  'plugins.install.github.defaultRepoHint': 'Facultatif. Colle owner/repo ou l’adresse complète d’un dépôt GitHub.',
  'plugins.install.github.helperBody':
    'Cette solution de secours sert aux cas avancés. GitHub se connecte d’habitude en un clic, pour tout l’espace de travail.',
  'plugins.install.github.helperTitle': 'Ton propre jeton',
  'plugins.install.hideSecret': 'Masquer le secret',
  'plugins.install.installButton': 'Installer',
  'plugins.install.noConfigNeeded': 'Ce plugin n’a besoin d’aucun réglage.',
  'plugins.install.notAList': 'Ce n’est ni une liste ni un objet JSON, comme ["a", "b"].',
  'plugins.install.notANumber': 'Ce n’est pas un nombre valable ici.',
  'plugins.install.showSecret': 'Afficher le secret',
  'plugins.install.testButton': 'Tester la connexion',
  'plugins.install.testFailed': 'La connexion n’a pas fonctionné. Vérifie les réglages.',
  'plugins.install.testHint': 'Essaie ces réglages sans les enregistrer.',
  'plugins.install.testRecommended': 'Mieux vaut d’abord tester la connexion',
  'plugins.install.testSuccess': 'La connexion fonctionne',
  'plugins.install.testTitle': 'Connexion',
  'plugins.install.title': 'Installer un plugin',
}
export default texts
