import { useRef, useState } from 'react'
import type { PilotageTodo } from '../../../../api/pilotage-records.ts'
import { safeErrorMessage } from '../../../../core/errors.ts'
import { useText } from '../../../../core/i18n.ts'
import { TextField } from '../../../../ui/fields/TextField.tsx'
import { Callout } from '../../../../ui/layout/Callout.tsx'
import { useSessionDraft } from '../../../../ui/forms/useSessionDraft.ts'
import { useInHomePanels } from '../home-panels.ts'

/** Why a to-do stands still. It is saved when the field is left, however that happens, and kept until it is. */
export function TodoBlockedReason({ todo: { id, blockedReason } }: { todo: PilotageTodo }) {
  const t = useText()
  const { canManage, actions } = useInHomePanels()
  const [draft, setDraft] = useSessionDraft(`todo-reason.${id}`)
  const [isTyping, setTyping] = useState(draft !== '')
  const [error, setError] = useState('')
  const stored = blockedReason ?? ''
  const newest = useRef(draft)
  /** The text on its way to the cloud. */
  const sent = useRef<string>(null)

  const save = async (typed: string) => {
    const next = typed.trim()
    if (next === sent.current) return
    // Also the old text, where another one is just about to take its place.
    const isChanged = next !== (sent.current ?? stored)
    sent.current = isChanged ? next : null
    const end = () => {
      if (sent.current === next) sent.current = null
    }
    try {
      if (isChanged) await actions.changeTodo(id, { blockedReason: next || null }).finally(end)
      // Whoever has typed on meanwhile keeps it, and saves it on leaving.
      if (newest.current.trim() !== next) return
      setDraft('')
      setTyping(false)
      setError('')
    } catch (failure) {
      setError(safeErrorMessage(failure, t('cockpit.todoDetail.saveFailed')))
    }
  }
  if (!canManage) return stored && <Callout tone="error">{stored}</Callout>
  return (
    <div className="grid gap-1.5 rounded-lg border border-error/28 bg-error/6 p-3">
      <TextField
        hasLines
        id={`todo-reason-${id}`}
        label={t('cockpit.todoDetail.blockedReason')}
        value={isTyping ? draft : stored}
        onChange={(typed) => {
          newest.current = typed
          setTyping(true)
          setDraft(typed)
        }}
        onLeave={(typed) => void save(typed)}
      />
      {error && (
        <p role="alert" className="text-xs leading-4 text-error">
          {error}
        </p>
      )}
    </div>
  )
}
