/*
 * Copies the template token of a value's path and keeps the outcome of the last attempt in state
 * until a timer clears it. Callers start with copyVariableToken and ask outcomeOf on each render
 * whether a path still has a mark to show.
 */
import { useEffect, useState } from 'react'
import { useNotifications } from '../../../../contexts/notifications.tsx'
import { useText } from '../../../../core/i18n.ts'
import { copyToClipboard } from '../../../../ui/behaviour/clipboard.ts'
import { toTemplateToken } from '../../model/tokens.ts'

const SHOWN_MS = { copied: 1200, failed: 1600 }

/** Copies how texts name a value, and says for a moment how it went. */
export function useTokenCopy() {
  const t = useText()
  const { addNotification } = useNotifications()
  const [last, setLast] = useState<{ path: string; outcome: 'copied' | 'failed' } | null>(null)
  useEffect(() => {
    if (!last) return
    // Each attempt sets a new object, even for the same path, so the cleanup drops the old timer
    // and the full time starts again.
    const timer = setTimeout(() => setLast(null), SHOWN_MS[last.outcome])
    return () => clearTimeout(timer)
  }, [last])
  return {
    // There is one outcome at a time: copying b takes the mark off a at once.
    outcomeOf: (path: string) => (last?.path === path ? last.outcome : undefined),
    async copyVariableToken(path: string) {
      try {
        await copyToClipboard(toTemplateToken(path))
        setLast({ path, outcome: 'copied' })
      } catch (error) {
        console.warn('[Quillon] pipeline variable token copy failed', error)
        setLast({ path, outcome: 'failed' })
        addNotification({ type: 'error', message: t('common.copyFailed') })
      }
    },
  }
}
export type TokenCopy = ReturnType<typeof useTokenCopy>
