import type { Feature } from '../../core/features.ts'

const feature: Feature = {
  screens: [],
  widgets: [],
  texts: ['plugins', 'projects'],
}
export default feature
