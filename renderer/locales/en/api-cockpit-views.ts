const texts = {
  'api.cockpitViews.createError': 'The view could not be created.',
  'api.cockpitViews.deleteError': 'The view could not be deleted.',
  'api.cockpitViews.fetchError': 'The cockpit’s views could not be loaded.',
  'api.cockpitViews.updateError': 'The view could not be changed.',
}
export default texts

type Texts = typeof texts
declare module '../../core/texts.ts' {
  interface TextTable extends Texts {}
}
