import { useRef, useState } from 'react'
import { useNotifications } from '../../../contexts/notifications.tsx'
import { safeErrorMessage } from '../../../core/errors.ts'
import { useText } from '../../../core/i18n.ts'
import { readLocalDraft, writeLocalDraft } from '../../../core/local-drafts.ts'
import { Button } from '../../../ui/Button.tsx'
import { Callout } from '../../../ui/layout/Callout.tsx'
import { Spinner } from '../../../ui/Spinner.tsx'
import { Textarea } from '../../../ui/Textarea.tsx'

interface Props {
  /** What is written about, in words. */
  label: string
  draftName: string
  insight?: string
  sendLabel: string
  save(insight: string): Promise<void>
  onSaved?(): void
  onClose(): void
}

/** One insight while it is written. Its text outlives a reload, a refusal and a closed panel. */
export function InsightForm({ label, draftName, insight = '', sendLabel, save, onSaved, onClose }: Props) {
  const t = useText()
  const { addNotification } = useNotifications()
  const key = `quillon.draft.knowledge.${draftName}` as const
  const [text, setText] = useState(() => readLocalDraft('session', key, (kept) => typeof kept === 'string') ?? insight)
  const [error, setError] = useState('')
  const [isBusy, setBusy] = useState(false)
  const newest = useRef(text)
  const write = (typed: string) => {
    newest.current = typed
    setText(typed)
    writeLocalDraft('session', key, typed === insight ? null : typed)
  }
  const leave = () => {
    writeLocalDraft('session', key, null)
    onClose()
  }
  const send = async () => {
    setBusy(true)
    setError('')
    try {
      await save(text.trim())
      onSaved?.()
      // What was typed meanwhile is still to be sent.
      if (newest.current === text) leave()
      else setBusy(false)
    } catch (failure) {
      const message = safeErrorMessage(failure, t('projectKnowledge.saveError'))
      setError(message)
      addNotification({ type: 'error', message })
      setBusy(false)
    }
  }
  return (
    <form
      className="grid grid-cols-1 gap-2"
      onSubmit={(event) => {
        event.preventDefault()
        if (text.trim() && !isBusy) void send()
      }}
    >
      <Textarea
        autoFocus
        aria-label={label}
        placeholder={t('projectKnowledge.newNotePlaceholder')}
        value={text}
        onChange={({ target }) => write(target.value)}
        onKeyDown={(event) => {
          if (event.key !== 'Escape' || event.defaultPrevented || event.nativeEvent.isComposing) return
          // The panel around it stays open, and what was typed is there again the next time.
          event.preventDefault()
          onClose()
        }}
      />
      {error && (
        <Callout tone="error" role="alert">
          {error}
        </Callout>
      )}
      <div className="flex justify-end gap-2">
        <Button variant="ghost" size="sm" onClick={leave}>
          {t('common.cancel')}
        </Button>
        <Button type="submit" size="sm" disabled={isBusy || !text.trim()}>
          {isBusy && <Spinner size={12} />}
          {isBusy ? t('common.saving') : sendLabel}
        </Button>
      </div>
    </form>
  )
}
