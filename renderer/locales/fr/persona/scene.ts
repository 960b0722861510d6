import type en from '../../en/persona/scene.ts'

const texts: Record<keyof typeof en, string> = {
  'pell.fairy.explain.forgot':
    'Un lien par e-mail. Saisis ton adresse, et tu choisiras un nouveau mot de passe à partir de là.',
  'pell.fairy.explain.invite': 'Une invitation. Accepte-la avec l’adresse qui l’a reçue, et l’espace rejoint ta liste.',
  'pell.fairy.explain.login':
    'Se connecter. Le bouton du navigateur reprend la session que tu y as ; le formulaire demande ton adresse et ton mot de passe.',
  'pell.fairy.explain.register':
    'Créer un compte. Tu obtiens ton propre espace de travail, et tu peux en rejoindre d’autres sur invitation.',
  'pell.fairy.explain.reset': 'Un nouveau mot de passe, deux fois. L’ancien ne vaut plus rien ensuite.',
  'pell.fairy.explain.tunnel:assistants_review': 'Tes agents. Renomme-les, ou retire ceux dont tu n’as pas besoin.',
  'pell.fairy.explain.tunnel:autonomy_scope':
    'Ce que les agents décident seuls. Tu pourras le régler pour chacun d’eux plus tard.',
  'pell.fairy.explain.tunnel:brief':
    'Ton travail. Quelques phrases suffisent ; ton premier projet en part, et tu peux laisser ce champ vide.',
  'pell.fairy.explain.tunnel:business_domain': 'Ton domaine. Il décide des agents et du workflow que je propose.',
  'pell.fairy.explain.tunnel:connection_queue':
    'Tes connexions. Chacune ouvre une source aux agents ; tu pourras aussi en ajouter plus tard.',
  'pell.fairy.explain.tunnel:done': 'C’est prêt. Ton espace est en place, et ton premier projet peut commencer.',
  'pell.fairy.explain.tunnel:handoff': 'La suite du travail. Cela décide quand un agent passe une carte au suivant.',
  'pell.fairy.explain.tunnel:nav_modules':
    'Ton menu. Ce que tu retires est seulement masqué, et peut revenir à tout moment.',
  'pell.fairy.explain.tunnel:preview': 'Tout d’un coup d’œil. Rien ne change avant que tu l’appliques.',
  'pell.fairy.explain.tunnel:review': 'Ce qui t’attend. Seul cela s’arrête jusqu’à ce qu’une personne l’ait regardé.',
  'pell.fairy.explain.tunnel:routing': 'Qui reçoit quelle carte. Selon la règle choisie, le travail trouve son agent.',
  'pell.fairy.explain.tunnel:work_intake':
    'D’où vient le travail. Tes agents y chercheront du travail et des réponses.',
  'pell.fairy.explain.verify': 'Le lien prouve que l’adresse est à toi. S’il est trop ancien, demandes-en un autre.',
  'pell.fairy.login.action': 'Se connecter',
  'pell.fairy.login.intro': 'Contente de te voir. Connecte-toi ou crée ton compte.',
  'pell.fairy.menu.chatLater': 'Discuter, une fois connecté',
  'pell.fairy.menu.chatShort': 'Discuter',
  'pell.fairy.menu.explain': 'Expliquer cet écran',
  'pell.fairy.menu.explainEmpty': 'Rien à expliquer ici',
  'pell.fairy.menu.explainShort': 'Expliquer',
  'pell.fairy.menu.gotIt': 'Compris',
  'pell.fairy.menu.open': 'Menu de Pell',
  'pell.fairy.menu.silence': 'L’envoyer dans le chat',
  'pell.fairy.menu.silenceShort': 'Silence',
  'pell.fairy.menu.title': 'Que peut faire Pell pour toi ?',
  'pell.fairy.menu.tryEmpty': 'Rien à essayer ici',
  'pell.fairy.menu.tryShort': 'Essayer',
  'pell.fairy.name': 'Pell',
  'pell.fairy.register.action': 'Commencer',
  'pell.fairy.register.intro': 'Enchantée. Un nom, une adresse et un mot de passe suffisent.',
  'pell.fairy.status.answered': 'Pell a ouvert la question : {{question}}',
  'pell.fairy.status.delivered': 'Pell a livré la carte',
  'pell.fairy.status.waiting': 'Pell attend ta validation',
  'pell.fairy.status.written': 'Pell a rempli l’exemple de la démonstration',
  'pell.fairy.tunnel.action': 'Commencer',
  'pell.fairy.tunnel.intro': 'Préparons ton espace. Dis-moi sur quoi tu travailles, je propose le reste.',
}
export default texts
