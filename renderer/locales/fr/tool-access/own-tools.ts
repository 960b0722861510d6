import type en from '../../en/tool-access/own-tools.ts'

const texts: Record<keyof typeof en, string> = {
  'agent.toolAccess.ownTools':
    '{{runner}} ne prend ses propres outils (fichiers, commandes, web) que tous ensemble. Sans eux, cet agent ne peut pas commencer.',
  'agent.toolAccess.ownToolsAllow': 'Autoriser ses outils',
  'agent.toolAccess.ownToolsOpen':
    '{{runner}} ne peut pas respecter chaque décision. Ses propres outils restent coupés tant que personne ne l’accepte, et cet agent ne peut pas écrire de fichiers.',
}
export default texts
