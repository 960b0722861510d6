import type { Feature } from '../../core/features.ts'

/** Offers no screen of its own: others borrow its parts from `public.ts`. */
const feature: Feature = {
  texts: ['document-parts', 'editor'],
}
export default feature
