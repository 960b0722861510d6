import { useEffect, useEffectEvent, useRef, useState } from 'react'
import { warnOnFailure } from '../../core/warnings.ts'

export type AutosaveState = 'idle' | 'pending' | 'saving' | 'error'

interface Options {
  /** Texts that stand for the form's content: what the person has now, and what the server holds. */
  draftKey: string
  serverKey: string
  save(): Promise<unknown>
  canSave: boolean
  /** The server's value changed, and taking it loses nothing that was typed. */
  onServerChange(): void
  delay?: number
}

/**
 * Saves a form shortly after the last change, and what is left when the form goes away. A form that can come to show
 * another thing needs that thing's id as its key, or what was typed for the one is saved to the other.
 */
export function useFormAutosave({ draftKey, serverKey, save, canSave, onServerChange, delay = 700 }: Options) {
  /** The draft of the last attempt. It is not sent again by itself, whether it arrived or not. */
  const [sentKey, setSentKey] = useState(serverKey)
  const [saving, setSaving] = useState(false)
  const [error, setError] = useState<unknown>(null)
  const savedKey = useRef(serverKey)
  const running = useRef<Promise<void> | null>(null)

  const attempt = async () => {
    try {
      await save()
      savedKey.current = draftKey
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
    onServerChange()
  })
  useEffect(() => adopt(), [serverKey])

  const leave = useEffectEvent(() => {
    const left = draftKey !== (running.current ? sentKey : savedKey.current)
    if (!canSave || !left) return
    // After a save that still runs, or the older text could arrive last.
    const last = running.current ? running.current.then(save) : save()
    last.catch(warnOnFailure('saving a form that was left'))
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
