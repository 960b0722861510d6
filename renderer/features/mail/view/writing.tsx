import { useRef, useState, type Dispatch, type ReactNode, type SetStateAction } from 'react'
import type { MailDraft, MailReplyMode, MailThread } from '../../../api/mail-records.ts'
import { shared } from './context.ts'

/** What somebody writes at the moment. */
export type Writing =
  /** With its draft while that is new: nobody waits for what is known. */
  | { kind: 'new'; draftId: string; draft?: MailDraft }
  /** It keeps its thread open, also when the list shows that no longer. */
  | { kind: 'reply'; thread: MailThread; mode: MailReplyMode }

/** What a text being written does when it is left: saves, and says whether it may go. */
type Leave = () => Promise<boolean>

interface WritingState {
  writing: Writing | null
  setWriting: Dispatch<SetStateAction<Writing | null>>
  /** What is being written tells how it is left, until it goes. */
  beginWriting(leave: Leave): () => void
  /** Saves what is being written and closes it; false when that failed, and everything stays. */
  leaveWriting: Leave
  /** Does something that would take the place of what is written. */
  afterLeaving(go: () => void): Promise<boolean>
}

const [WritingContext, useWriting] = shared<WritingState>()
export { useWriting }

export function WritingProvider({ children }: { children: ReactNode }) {
  const [writing, setWriting] = useState<Writing | null>(null)
  const composer = useRef<Leave | null>(null)
  const leaving = useRef<Promise<boolean> | null>(null)
  const leaveWriting = (): Promise<boolean> => {
    const save = composer.current
    if (!writing) return Promise.resolve(true)
    if (!save) {
      setWriting(null)
      return Promise.resolve(true)
    }
    leaving.current ??= save()
      .then((isSaved) => {
        if (isSaved) setWriting((last) => (last === writing ? null : last))
        return isSaved
      })
      .finally(() => {
        leaving.current = null
      })
    return leaving.current
  }
  const state: WritingState = {
    writing,
    setWriting,
    beginWriting(leave) {
      composer.current = leave
      return () => {
        if (composer.current === leave) composer.current = null
      }
    },
    leaveWriting,
    async afterLeaving(go) {
      if (writing && !(await leaveWriting())) return false
      go()
      return true
    },
  }
  return <WritingContext value={state}>{children}</WritingContext>
}
