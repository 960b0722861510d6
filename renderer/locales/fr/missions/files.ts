import type en from '../../en/missions/files.ts'

const texts: Record<keyof typeof en, string> = {
  'codeViewer.copyAll': 'Copier tout le fichier',
  'codeViewer.copyPath': 'Copier le chemin',
  'codeViewer.cut': 'Ce fichier est plus long : seul son début est affiché.',
  'codeViewer.loadError': 'Ce fichier n’a pas pu être lu dans les dépôts liés.',
  'codeViewer.loading': 'Lecture du fichier…',
  'codeViewer.title': 'Fichier {{path}}',
  'codeViewer.unavailable':
    'Les fichiers sont lus sur cet ordinateur : ouvre le projet dans l’application de bureau pour les voir.',
}
export default texts
