import { Suspense } from 'react'
import { lend } from '../../../core/lend.ts'
import { Skeleton } from '../../../ui/Skeleton.tsx'
import type { ComposerProps } from '../contract.ts'

const Box = lend<ComposerProps>('editor', () => import('./ChatComposer.tsx'))

/** Where people write. The messages don't wait for its code. */
export const Composer = (props: ComposerProps) => (
  <Suspense fallback={<Skeleton className="h-10.5 w-full" />}>
    <Box {...props} />
  </Suspense>
)
