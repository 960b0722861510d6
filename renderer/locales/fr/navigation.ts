import type en from '../en/navigation.ts'

const texts: Record<keyof typeof en, string> = {
  'recentNav.overview': "Vue d'ensemble",
  'sidebar.documents': 'Documents',
  'sidebar.roadmap': 'Feuille de route',
}
export default texts
