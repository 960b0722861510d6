import { lazy, type ComponentType } from 'react'
import { withTexts } from './features.ts'

/**
 * A part that a feature lends to others, from its `public.ts`. It loads with its texts when it is first shown, so that
 * borrowing costs nothing at the start.
 */
export const lend = <Props extends object>(
  feature: string,
  load: () => Promise<{ default: ComponentType<Props> }>,
): ComponentType<Props> => lazy(withTexts(feature, load)) as unknown as ComponentType<Props>
