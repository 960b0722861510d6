import type en from '../en/api-cockpit-views.ts'

const texts: Record<keyof typeof en, string> = {
  'api.cockpitViews.createError': 'Impossible de créer la vue',
  'api.cockpitViews.deleteError': 'Impossible de supprimer la vue',
  'api.cockpitViews.fetchError': 'Impossible de charger les vues du cockpit',
  'api.cockpitViews.updateError': 'Impossible de mettre à jour la vue',
}
export default texts
