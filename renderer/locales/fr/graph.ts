import type en from '../en/graph.ts'

const texts: Record<keyof typeof en, string> = {
  'graph.controls': 'Vue',
  'graph.edgeEnd': 'Bout d’un lien',
  'graph.fitView': 'Tout afficher',
  'graph.minimap': 'Petite carte',
  'graph.moved': 'Déplacé en {{x}}, {{y}}',
  'graph.zoomIn': 'Zoom avant',
  'graph.zoomOut': 'Zoom arrière',
}
export default texts
