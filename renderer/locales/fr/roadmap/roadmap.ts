import type en from '../../en/roadmap/roadmap.ts'

const texts: Record<keyof typeof en, string> = {
  'cardRoadmap.dangling': 'Son livrable a été retiré de la feuille de route : choisis-en un autre.',
  'cardRoadmap.label': 'Feuille de route',
  'cardRoadmap.openRoadmap': 'Voir la feuille de route',
  'cardRoadmap.phase': 'Phase {{index}} · {{name}}',
  'cardRoadmap.pickerAria': 'Livrable que sert cette carte',
  'roadmapView.danglingLinks_one': '{{count}} lien vers un livrable retiré',
  'roadmapView.danglingLinks_other': '{{count}} liens vers des livrables retirés',
  'roadmapView.linkCardAria': 'Rattacher {{title}} à un livrable',
  'roadmapView.linkTo': 'Rattacher à…',
  'roadmapView.moveCardAria': 'Changer le livrable de {{title}}',
  'roadmapView.noDeliverableMatch': 'Aucun livrable ne correspond',
  'roadmapView.noLinkedCard': 'Aucune carte rattachée',
  'roadmapView.notLinked': 'Non rattachée',
  'roadmapView.searchDeliverable': 'Chercher un livrable',
  'roadmapView.stage.accepted': 'Accepté',
  'roadmapView.stage.cancelled': 'Annulé',
  'roadmapView.stage.delivered': 'Livré, à accepter',
  'roadmapView.stage.in_progress': 'En cours',
  'roadmapView.stage.open': 'À faire',
  'roadmapView.unlinkedHint': 'Elles ne figurent dans aucune phase. Choisis le livrable que chacune sert.',
  'roadmapView.unlinkedTitle_one': '{{count}} carte non rattachée',
  'roadmapView.unlinkedTitle_other': '{{count}} cartes non rattachées',
}
export default texts
