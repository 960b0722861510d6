import { useEffect, useEffectEvent, useRef, useState } from 'react'
import { useOptionalNotifications } from '../../contexts/notifications.tsx'
import { UserFacingError } from '../../core/errors.ts'
import { text } from '../../core/i18n.ts'
import { personEra } from '../../core/sign-out.ts'
import { warnFailure } from '../../core/warnings.ts'
import { dropForm, forgetForm, keepForm, readKeptForm } from './kept-form.ts'

export type AutosaveState = 'idle' | 'pending' | 'saving' | 'error'

interface Options<Draft> {
  /** Texts that stand for the form's content: what the person has now, and what the server holds. */
  draftKey: string
  serverKey: string
  save(): Promise<unknown>
  canSave: boolean
  /** The server's value changed, and taking it loses nothing that was typed. */
  onServerChange(): void
  delay?: number
  /**
   * Keeps the content on this computer until the cloud has it, and shows it again when the form comes back. `name` names
   * the record and the field in the whole program. Left out for secrets.
   */
  keep?: { name: string; draft: Draft; restore(draft: Draft): void } | undefined
}

/**
 * Saves a form shortly after the last change, and what is left when the form goes away. A form that can come to show
 * another thing needs that thing's id as its key, or what was typed for the one is saved to the other.
 */
export function useFormAutosave<Draft>(options: Options<Draft>) {
  const { draftKey, serverKey, save, canSave, onServerChange, delay = 700, keep } = options
  /** What was typed when the form was last here and the cloud doesn't have. */
  const [kept] = useState(() => {
    const found = keep && readKeptForm(keep.name, keep.draft)
    return found && found.draftKey !== serverKey ? found : null
  })
  // Nobody's newer words go without being asked for.
  const isOutdated = kept !== null && kept.serverKey !== serverKey
  /** The draft of the last attempt. It is not sent again by itself, whether it arrived or not. */
  const [sentKey, setSentKey] = useState(isOutdated ? kept.draftKey : serverKey)
  const [saving, setSaving] = useState(false)
  const [error, setError] = useState<unknown>(() =>
    isOutdated ? new UserFacingError(text('forms.changedElsewhere')) : null,
  )
  const savedKey = useRef(serverKey)
  const running = useRef<Promise<void> | null>(null)
  const notifications = useOptionalNotifications()

  const restore = useEffectEvent(() => {
    if (kept) keep?.restore(kept.draft)
    // A save whose answer got lost.
    else if (keep) forgetForm(keep.name, serverKey)
  })
  useEffect(() => restore(), [])

  const remember = useEffectEvent(() => {
    if (!keep) return
    if (draftKey !== savedKey.current || running.current)
      keepForm(keep.name, { draft: keep.draft, draftKey, serverKey: savedKey.current })
    // It is as it was: what was typed in between must not come back.
    else dropForm(keep.name)
  })
  const wasShown = useRef(false)
  useEffect(() => {
    if (wasShown.current) remember()
    wasShown.current = true
  }, [draftKey])

  const attempt = async () => {
    try {
      await save()
      savedKey.current = draftKey
      if (keep) forgetForm(keep.name, draftKey)
    } catch (failure) {
      setError(failure ?? new Error('save failed'))
    }
    running.current = null
    setSaving(false)
  }
  const send = () => {
    if (!canSave || running.current) return
    setSentKey(draftKey)
    setSaving(true)
    setError(null)
    running.current = attempt()
  }

  const sendLatest = useEffectEvent(send)
  useEffect(() => {
    if (!canSave || saving || draftKey === sentKey) return
    const timer = setTimeout(() => sendLatest(), delay)
    return () => clearTimeout(timer)
  }, [canSave, delay, draftKey, sentKey, saving])

  const adopt = useEffectEvent(() => {
    // What the server holds may also be the draft itself: a save arrived whose answer was lost.
    const isSafe = draftKey === savedKey.current || draftKey === serverKey
    if (running.current || serverKey === savedKey.current || !isSafe) return
    savedKey.current = serverKey
    setSentKey(serverKey)
    setError(null)
    if (keep) forgetForm(keep.name, serverKey)
    onServerChange()
  })
  useEffect(() => adopt(), [serverKey])

  const leave = useEffectEvent(() => {
    const isLeft = () => canSave && draftKey !== savedKey.current
    if (!isLeft()) return
    const era = personEra()
    const sendLeft = async (hasFailed: boolean) => {
      try {
        await save()
        if (keep) forgetForm(keep.name, draftKey)
        if (hasFailed) notifications?.addNotification({ type: 'success', message: text('forms.savedLater') })
      } catch (failure) {
        warnFailure('saving a form that was left', failure)
        // Nobody else reads of this person's words.
        if (era !== personEra()) return
        notifications?.addNotification({
          type: 'error',
          message: text(keep ? 'forms.keptHere' : 'forms.notSaved'),
          action: { label: text('common.retry'), onAction: () => void sendLeft(true) },
        })
      }
    }
    // After a save that still runs, or the older text could arrive last.
    if (running.current) void running.current.then(() => (isLeft() ? sendLeft(false) : undefined))
    else void sendLeft(false)
  })
  useEffect(() => () => leave(), [])

  const state: AutosaveState = saving
    ? 'saving'
    : error !== null
      ? 'error'
      : canSave && draftKey !== sentKey
        ? 'pending'
        : 'idle'
  return { state, error, retry: send }
}
