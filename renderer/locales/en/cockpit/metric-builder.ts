const texts = {
  'cockpit.metricBuilder.groupedViz': 'Divided into groups',
  'cockpit.metricBuilder.livePreview': 'With today’s figures',
  'cockpit.metricBuilder.recipeFilter': 'Status: {{status}}',
  'cockpit.metricBuilder.recipeGroup': 'Grouped by: {{group}}',
  'cockpit.metricBuilder.recipeSource': 'Counts: {{source}}',
  'cockpit.metricBuilder.recipeViz': 'Shown as: {{viz}}',
  'cockpit.metricBuilder.singleViz': 'One value',
  'cockpit.metricBuilder.sourceDesc.agents': 'Those who work here beside people',
  'cockpit.metricBuilder.sourceDesc.cards': 'The work on the boards',
  'cockpit.metricBuilder.sourceDesc.documents': 'What has been written down',
  'cockpit.metricBuilder.sourceDesc.missions': 'What people and agents set out to do',
  'cockpit.metricBuilder.sourceDesc.pipelines': 'Each time a workflow ran',
  'cockpit.metricBuilder.sourceMeta.agents': 'By status or autonomy',
  'cockpit.metricBuilder.sourceMeta.cards': 'By status, priority or person',
  'cockpit.metricBuilder.sourceMeta.documents': 'By kind, review or reading',
  'cockpit.metricBuilder.sourceMeta.missions': 'By status or module',
  'cockpit.metricBuilder.sourceMeta.pipelines': 'By status or workflow',
  'cockpit.metricBuilder.sourceProjectLocked': 'Belongs to no project',
  'cockpit.metricBuilder.stepDataDesc': 'The things that the figure is about',
  'cockpit.metricBuilder.stepRefine': 'The finer points',
  'cockpit.metricBuilder.stepRefineDesc': 'Its name, what it leaves out, and its goal',
  'cockpit.metricBuilder.stepVizDesc': 'One value, or how it divides',
}
export default texts

type Texts = typeof texts
declare module '../../../core/texts.ts' {
  interface TextTable extends Texts {}
}
