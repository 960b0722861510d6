import type { Feature } from '../../core/features.ts'

const feature: Feature = {}
export default feature
