const texts = {
  'admin.edits.discard': 'Annuler les modifications',
  'admin.edits.overtaken':
    'Quelqu’un a modifié ceci entre-temps : {{fields}}. Rien n’a été enregistré. Enregistrer à nouveau remplace sa version par la tienne ; « Annuler les modifications » affiche la sienne.',
  'admin.edits.unsaved': 'Pas encore enregistré',
}
export default texts
