import { Suspense } from 'react'
import { lend } from '../../core/lend.ts'
import type { TextChoiceProps } from './types.ts'

const Choice = lend<TextChoiceProps>('compare', () => import('./Choice.tsx'))

/** Two people have written the same: one of them decides which text stays, and reads both. */
export const TextChoice = (props: TextChoiceProps) => (
  <Suspense fallback={null}>
    <Choice {...props} />
  </Suspense>
)
