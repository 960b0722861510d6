import type { Feature } from '../../core/features.ts'

const feature: Feature = {
  texts: ['cards'],
}
export default feature
