/*
 * Connects the openQuestion store with a dialog that is imported on demand. A new question is
 * copied into local state; emptying the store only turns isOpen off, so the dialog keeps its texts
 * while closing.
 */
import { Suspense, useState } from 'react'
import { lend } from '../../core/lend.ts'
import { useStore } from '../../core/store.ts'
import { openQuestion, type Question } from './which-stays.ts'

const Dialog = lend<{ question: Question; isOpen: boolean }>('compare', () => import('./ChoiceDialog.tsx'))

/** Shows what `askWhichStays` asks. */
export function WhichStays() {
  const question = useStore(openQuestion)
  const [last, setLast] = useState(question)
  // It stays as it was while it leaves.
  if (question && question !== last) setLast(question)
  return (
    last && (
      <Suspense fallback={null}>
        <Dialog question={last} isOpen={question !== null} />
      </Suspense>
    )
  )
}
