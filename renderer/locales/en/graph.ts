const texts = {
  'graph.controls': 'View',
  'graph.edgeEnd': 'End of a link',
  'graph.fitView': 'Show everything',
  'graph.minimap': 'Small map',
  'graph.moved': 'Moved to {{x}}, {{y}}',
  'graph.zoomIn': 'Zoom in',
  'graph.zoomOut': 'Zoom out',
}
export default texts

type Texts = typeof texts
declare module '../../core/texts.ts' {
  interface TextTable extends Texts {}
}
