import type en from '../en/forms.ts'

const texts: Record<keyof typeof en, string> = {
  'forms.changedElsewhere':
    'Quelqu’un l’a modifié entre-temps. Réessayer enregistre ta version à la place de la sienne.',
  'forms.changedMeanwhile':
    'Quelqu’un a modifié ceci entre-temps. Tes modifications ne sont pas enregistrées tant que tu n’as pas choisi.',
  'forms.dropUnsent': 'Abandonner « {{name}} »',
  'forms.endedBadly': '« {{title}} » n’a pas fonctionné. {{message}}',
  'forms.endedWell': '« {{title}} » : c’est fait.',
  'forms.endedWellUntitled': 'Ce que tu as envoyé depuis la fenêtre fermée est fait.',
  'forms.gone': 'Ce que tu modifiais n’est plus là. Copie ton texte si tu en as encore besoin.',
  'forms.keptHere': 'Tes derniers changements n’ont pas pu être enregistrés. Ils t’attendent sur cet ordinateur.',
  'forms.notAdded': '« {{title}} » n’a pas été ajouté. {{message}}',
  'forms.notSaved': 'Tes derniers changements n’ont pas pu être enregistrés.',
  'forms.notSavedCopied': 'Ce que tu écrivais n’a pas pu être enregistré. Tu le retrouves dans le presse-papiers.',
  'forms.notStoredYet': 'Pas encore enregistré',
  'forms.notStoredYetCount_one': '{{count}} en attente',
  'forms.notStoredYetCount_other': '{{count}} en attente',
  'forms.open': 'Ouvrir',
  'forms.overtaken': 'Quelqu’un d’autre l’a modifié avant toi. Ce que tu écrivais n’a pas pu être gardé.',
  'forms.overtakenCopied': 'Quelqu’un d’autre l’a modifié avant toi. Ce que tu écrivais est dans le presse-papiers.',
  'forms.refusedWords':
    'Tu ne peux plus modifier « {{title}} », et ce que tu viens d’écrire n’y est pas. Copie-le si tu en as besoin.',
  'forms.savedLater': 'Tes changements sont enregistrés.',
  'forms.sendAgain': 'Renvoyer « {{name}} »',
  'forms.sendFailedAgain_one': '{{count}} non ajoutée. Réessayer',
  'forms.sendFailedAgain_other': '{{count}} non ajoutées. Réessayer',
  'forms.seeBoth': 'Voir les deux',
  'forms.unsent': 'Pas encore enregistré',
}
export default texts
