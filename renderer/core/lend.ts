import { lazy, type ComponentType } from 'react'
import { withTexts } from './features.ts'

type Lent<Props> = ComponentType<Props> & {
  /** Called ahead by a screen that is sure to show it: then it stands without a placeholder. */
  load(): Promise<unknown>
}

/**
 * A part that a feature lends to others, from its `public.ts`. It loads with its texts when it is first shown, so that
 * borrowing costs nothing at the start.
 */
export const lend = <Props extends object>(
  feature: string,
  load: () => Promise<{ default: ComponentType<Props> }>,
): Lent<Props> => {
  const loader = withTexts(feature, load)
  return Object.assign(lazy(loader) as unknown as ComponentType<Props>, { load: loader })
}
