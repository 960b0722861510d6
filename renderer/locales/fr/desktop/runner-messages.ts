import type en from '../../en/desktop/runner-messages.ts'

const texts: Record<keyof typeof en, string> = {
  'desktop.runnerMessages.commandFailed': 'La commande « {{command}} » a échoué.',
  'desktop.runnerMessages.connect': 'Connecter',
  'desktop.runnerMessages.setUp': 'Configurer',
  'desktop.runnerMessages.start': 'Démarrer',

  'desktop.runnerMessages.claudeNotFound': 'Claude Code est introuvable sur cet ordinateur.',
  'desktop.runnerMessages.notFound': '{{app}} est introuvable sur cet ordinateur.',
  'desktop.runnerMessages.codexNotFound': 'Codex est introuvable ou ne peut pas être exécuté.',
  'desktop.runnerMessages.notExecutableHere': '{{app}} ne peut pas être exécuté sur cet ordinateur.',
  'desktop.runnerMessages.notExecutable': '{{app}} ne peut pas être exécuté.',
  'desktop.runnerMessages.notHeadless':
    '{{app}} est installé, mais cette version ne sait pas travailler sans terminal.',
  'desktop.runnerMessages.cursorNotHeadless':
    'Cursor Agent est installé, mais cette version ne sait pas travailler sans terminal.',
  'desktop.runnerMessages.tooOld':
    '{{app}} est antérieur à {{minimum}}, la première version qui mène des missions sans terminal. Mets-le à jour, puis cherche à nouveau.',
  'desktop.runnerMessages.notStartable': '{{app}} n’a pas pu démarrer depuis l’emplacement choisi.',
  'desktop.runnerMessages.notClaude': 'Le fichier choisi n’est pas Claude Code : son --version n’en parle pas.',

  'desktop.runnerMessages.codexNoModel': 'Codex n’a indiqué aucun modèle prêt.',
  'desktop.runnerMessages.codexNoCatalog': 'Les modèles de Codex n’ont pas pu être lus.',
  'desktop.runnerMessages.claudeNoModelYet':
    'Claude Code est connecté, mais aucun modèle n’a encore été trouvé. Lance Claude Code une fois pour qu’ils apparaissent.',
  'desktop.runnerMessages.claudeNoModel':
    'Claude Code est installé, mais aucun modèle de Claude Code n’a encore été trouvé.',
  'desktop.runnerMessages.claudeUnverified': 'Impossible de vérifier si tu es connecté à Claude Code.',
  'desktop.runnerMessages.cursorNoModel': 'Cursor Agent n’a indiqué aucun modèle prêt pour ce compte.',
  'desktop.runnerMessages.geminiNoModel':
    'Gemini CLI est installé, mais aucun modèle ni compte connecté n’a été trouvé. Depuis le 18 juin 2026, il lui faut une clé d’API Gemini payante ou Code Assist Standard/Enterprise ; les comptes Google personnels utilisent Antigravity CLI (agy).',
  'desktop.runnerMessages.antigravityNoModel':
    'Antigravity CLI est installé. Lance agy une fois dans un terminal pour te connecter avec Google (ou définis GEMINI_API_KEY), puis cherche à nouveau.',
  'desktop.runnerMessages.continueNoModel':
    'Continue ne peut pas mener de missions tant que Quillon ne peut pas lui donner une configuration isolée complète, avec son modèle et sa connexion.',
  'desktop.runnerMessages.qwenNoModel': 'Qwen Code est installé, mais aucun modèle ni compte connecté n’a été trouvé.',
  'desktop.runnerMessages.gooseNoModel': 'Goose est installé, mais aucun fournisseur ni modèle n’y est configuré.',
  'desktop.runnerMessages.copilotNoToken':
    'Pour mener des missions isolées, GitHub Copilot CLI a besoin d’un jeton dans une variable d’environnement.',
  'desktop.runnerMessages.ampNotHeadless':
    'Amp est installé, mais cette version ne sait pas travailler de façon fiable sans terminal.',
  'desktop.runnerMessages.noConfiguredModel': '{{app}} est installé, mais aucun modèle n’y est configuré.',

  'desktop.runnerMessages.lmStudioNoModel': 'LM Studio est ouvert, mais aucun modèle n’y est chargé.',
  'desktop.runnerMessages.lmStudioStopped': 'Démarre le serveur local de LM Studio pour utiliser ses modèles chargés.',
  'desktop.runnerMessages.lmStudioMissing': 'Le serveur local de LM Studio n’a pas été trouvé.',
  'desktop.runnerMessages.ollamaNoModel':
    'Ollama est ouvert, mais aucun modèle de discussion n’y est installé. Lance « ollama pull <modèle> », puis actualise.',
  'desktop.runnerMessages.ollamaStopped':
    'Ollama est installé, mais à l’arrêt. Démarre-le pour utiliser ses modèles locaux.',
  'desktop.runnerMessages.ollamaMissing': 'Ollama n’a pas été trouvé.',
  'desktop.runnerMessages.anythingLlmNoKey':
    'AnythingLLM est ouvert. Ajoute une clé d’API locale pour partager ses espaces.',
  'desktop.runnerMessages.anythingLlmMissing': 'AnythingLLM n’a pas été trouvé.',
  'desktop.runnerMessages.anythingLlmRefused': 'AnythingLLM demande une clé d’API locale valide.',
  'desktop.runnerMessages.anythingLlmNoWorkspace': 'AnythingLLM n’a indiqué aucun espace prêt.',
  'desktop.runnerMessages.serverSilent': 'Le serveur local n’a pas répondu à temps.',
  'desktop.runnerMessages.serverUnavailable': 'Le serveur local ne répond pas.',

  'desktop.runnerMessages.cursorModelWithEffort': 'Indiqué par Cursor Agent. La réflexion se choisit à part.',
  'desktop.runnerMessages.cursorModel': 'Indiqué par Cursor Agent.',
  'desktop.runnerMessages.claudeModelUsed': 'Déjà utilisé avec Claude Code sur cet ordinateur.',
  'desktop.runnerMessages.claudeModelOffered': 'Proposé par Claude Code ; pas encore utilisé sur cet ordinateur.',
  'desktop.runnerMessages.lmStudioModelLoaded': 'Chargé dans LM Studio.',
  'desktop.runnerMessages.lmStudioModel': 'Indiqué par le serveur local de LM Studio.',
  'desktop.runnerMessages.anythingLlmModel': 'Espace d’AnythingLLM, prêt sur cet ordinateur.',
  'desktop.runnerMessages.ollamaCloudModel': 'Modèle d’Ollama dans le cloud (demande « ollama signin »).',
  'desktop.runnerMessages.ollamaModel': 'Installé dans Ollama.',
  'desktop.runnerMessages.ollamaModelOfSize': 'Installé dans Ollama. {{size}}',
  'desktop.runnerMessages.modelListed': 'Proposé par {{app}}.',
  'desktop.runnerMessages.modelInSettings': 'Choisi dans les réglages de {{app}}.',
  'desktop.runnerMessages.modelConfigured': 'Choisi dans la configuration de {{app}}.',
  'desktop.runnerMessages.modelOfApp': 'Le modèle configuré dans {{app}} : {{model}}.',
  'desktop.runnerMessages.modelByDefault': 'Le modèle par défaut du compte connecté à {{app}}.',

  'desktop.runnerMessages.noRepository': 'Aucun dossier de cet ordinateur n’est lié à ce projet.',
  'desktop.runnerMessages.repositoryMissing':
    'Le dossier « {{name}} », lié à ce projet, est introuvable sur cet ordinateur.',
  'desktop.runnerMessages.repositoryGone': 'Le dossier lié est introuvable ou n’est plus autorisé.',
  'desktop.runnerMessages.notRecoverable': 'Cette mission ne peut plus être reprise.',
  'desktop.runnerMessages.mayStillRun':
    'L’agent de la mission annulée travaille peut-être encore. Redémarre l’ordinateur avant de confirmer son arrêt.',
  'desktop.runnerMessages.markedFailed': 'La mission interrompue a été marquée comme échouée.',
  'desktop.runnerMessages.stopped': 'La mission a été arrêtée ; plus rien d’elle ne tourne sur cet ordinateur.',
  'desktop.runnerMessages.runnerSilent': 'L’agent n’a pas répondu à temps.',
  'desktop.runnerMessages.folderGone': 'Le dossier de la mission n’est plus disponible : elle ne peut pas reprendre.',
  'desktop.runnerMessages.tooLong':
    'La mission est trop longue pour {{app}} sur cet ordinateur. Raccourcis-la, ou choisis une autre application.',
  'desktop.runnerMessages.tooLongOnWindows':
    'La mission est trop longue pour {{app}} sous Windows. Raccourcis-la, ou choisis une autre application.',
  'desktop.runnerMessages.repositoryOrders':
    '{{app}} suivrait « {{file}} » de ce dépôt, qui peut lancer des commandes ou envoyer ta clé ailleurs. Retire cela, ou choisis une autre application.',
  'desktop.runnerMessages.toolError': 'L’application a signalé une erreur.',
  'desktop.runnerMessages.notSignedIn': 'Tu n’es pas connecté à {{app}} : la mission ne peut pas l’utiliser.',
  'desktop.runnerMessages.exited': '{{app}} s’est arrêté avec le code {{code}}',
  'desktop.runnerMessages.noCursorModel': 'Aucun modèle de Cursor Agent n’est choisi.',
  'desktop.runnerMessages.cursorModelNotReady': 'Cursor Agent n’indique pas que le modèle choisi est prêt.',
  'desktop.runnerMessages.noModel': 'Aucun modèle prêt de {{app}} n’est choisi.',
  'desktop.runnerMessages.policyNotEnforced': 'Cet agent ne peut pas être limité aux outils que la mission autorise.',
  'desktop.runnerMessages.toolsNotLimited':
    'Rien ne prouve que cet agent s’en tient aux outils que la mission autorise.',
  'desktop.runnerMessages.toolsNotWithheld':
    'La mission n’autorise aucun outil, et rien ne prouve que cet agent s’en passe.',
  'desktop.runnerMessages.runnerChanged':
    'L’agent de cet ordinateur a changé : les outils de la mission doivent être vérifiés avant son lancement.',
  'desktop.runnerMessages.runnerChangedSinceClaim': 'L’agent ou ses outils ont changé depuis le début de la mission.',
  'desktop.runnerMessages.runnerChangedAtLaunch':
    'L’agent a changé juste avant le lancement : la mission doit être vérifiée.',
  'desktop.runnerMessages.resultRefused': 'Le cloud de Quillon a refusé ce résultat : {{reason}}',
  'desktop.runnerMessages.resultNotTaken': 'Le cloud de Quillon n’a pas reçu le résultat à temps.',
  'desktop.runnerMessages.resultNotSent': 'Le résultat de la mission n’a pas pu être envoyé.',
  'desktop.runnerMessages.failed': 'La mission a échoué.',
}
export default texts
