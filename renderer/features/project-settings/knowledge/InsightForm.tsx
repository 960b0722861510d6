import { useState } from 'react'
import { useNotifications } from '../../../contexts/notifications.tsx'
import { useText } from '../../../core/i18n.ts'
import { readLocalDraft, writeLocalDraft } from '../../../core/local-drafts.ts'
import { FormFoot } from '../../../ui/forms/FormFoot.tsx'
import { useSubmission } from '../../../ui/forms/useSubmission.ts'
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
  const kept = () => readLocalDraft('session', key, (one) => typeof one === 'string')
  const forget = () => writeLocalDraft('session', key, null)
  const [text, setText] = useState(() => kept() ?? insight)
  const { isBusy, error, submit } = useSubmission(true, 'projectKnowledge.saveError', label, {
    announces: true,
    onError: (message) => addNotification({ type: 'error', message }),
  })
  const write = (typed: string) => {
    setText(typed)
    writeLocalDraft('session', key, typed === insight ? null : typed)
  }
  const leave = () => {
    // What is on its way may still fail.
    if (!isBusy) forget()
    onClose()
  }
  const send = () =>
    submit(
      async () => {
        await save(text.trim())
        onSaved?.()
        // What was typed meanwhile is still to be sent.
        if ((kept() ?? text) !== text) return
        forget()
        // By now the insight may have another form, which goes too.
        onClose()
      },
      () => {},
    )
  return (
    <form
      className="grid gap-2"
      onSubmit={(event) => {
        event.preventDefault()
        if (text.trim()) void send()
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
      <FormFoot
        size="sm"
        error={error}
        isBusy={isBusy}
        canSubmit={text.trim() !== ''}
        submitLabel={sendLabel}
        busyLabel={t('common.saving')}
        onLeave={leave}
      />
    </form>
  )
}
