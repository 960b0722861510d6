import type en from '../../en/cockpit/metrics.ts'

const texts: Record<keyof typeof en, string> = {
  'cockpit.metric.error': 'Impossible de lire ce chiffre',
  'cockpit.metric.incomplete': 'Choisis ce qu’il faut compter',
  'cockpit.metric.noData': 'Rien à compter pour l’instant',
  'cockpit.metric.noPriority': 'Sans priorité',
  'cockpit.metric.ofTarget': '{{pct}} % de l’objectif',
  'cockpit.metric.percentOfScope': 'du total',
  'cockpit.metric.sourceMissing': 'Ce que comptait ce chiffre n’existe plus',
  'cockpit.metric.total': 'Total',
  'cockpit.metric.unassigned': 'Personne',
  'cockpit.metricBuilder.setTarget': 'Fixe un objectif pour voir l’avancement',
}
export default texts
