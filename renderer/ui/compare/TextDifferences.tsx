import { Suspense } from 'react'
import { lend } from '../../core/lend.ts'
import type { ComparedText } from './types.ts'

const Differences = lend<{ texts: readonly ComparedText[] }>('compare', () => import('./Differences.tsx'))

/** Where two versions differ, for a question that has buttons of its own. */
export const TextDifferences = ({ texts }: { texts: readonly ComparedText[] }) => (
  <Suspense fallback={null}>
    <Differences texts={texts} />
  </Suspense>
)
