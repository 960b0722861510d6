/*
 * Shows the differing passages without any buttons and scrolls them into view once after mounting.
 */
import { Comparison } from './Comparison.tsx'
import type { ComparedText } from './types.ts'
import { useIntoSight } from './useIntoSight.ts'

export default function Differences({ texts }: { texts: readonly ComparedText[] }) {
  return (
    <div ref={useIntoSight()}>
      <Comparison texts={texts} />
    </div>
  )
}
