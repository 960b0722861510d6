import type en from '../../en/documents/archive.ts'

const texts: Record<keyof typeof en, string> = {
  'documents.archive.archivedOn': 'Archivé le {{date}}',
  'documents.archive.deleteAria': 'Supprimer définitivement « {{title}} »',
  'documents.archive.deleteMessage': '« {{title}} » disparaît définitivement, pour tout le monde. C’est irréversible.',
  'documents.archive.description': 'Ce qui a été mis de côté. Restaure-le pour le retrouver à sa place.',
  'documents.archive.empty': 'Rien n’est archivé',
  'documents.archive.emptyDescription': 'Les documents que tu archives attendent ici qu’on en ait de nouveau besoin.',
  'documents.archive.loadError': 'Les archives n’ont pas pu être chargées.',
  'documents.archive.restore': 'Restaurer',
  'documents.archive.title': 'Archives',
  'documents.deleteDocumentMessage':
    'Archivé, « {{title}} » peut être restauré à tout moment. Supprimé définitivement, non.',
  'documents.deleteDocumentTitle': 'Supprimer ce document ?',
  'documents.deleteError': 'Le document n’a pas pu être supprimé.',
  'documents.deletePermanently': 'Supprimer définitivement',
  'documents.unarchiveError': 'Le document n’a pas pu être restauré.',
  'documents.unarchiveFolderError': 'Le dossier n’a pas pu être restauré.',
}
export default texts
