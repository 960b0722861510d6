/*
 * Lets a person write a memory for an agent, with a title, a text and a sort. Title and text are
 * session drafts tied to the agent; the sort is plain state. Saving first looks for another text
 * under the same title, and if there is one, the confirm dialog opens and nothing is written.
 * Confirming saves again without that look. After a write the drafts are given up and the host is
 * told through `onAdded`.
 */
import { useState } from 'react'
import { listAgentMemories, upsertAgentMemory } from '../../../api/agents.ts'
import type { AgentMemory } from '../../../api/memory.ts'
import { useText } from '../../../core/i18n.ts'
import { Button } from '../../../ui/Button.tsx'
import { ConfirmDialog } from '../../../ui/ConfirmDialog.tsx'
import { Input } from '../../../ui/Input.tsx'
import { Callout } from '../../../ui/layout/Callout.tsx'
import { Spinner } from '../../../ui/Spinner.tsx'
import { Textarea } from '../../../ui/Textarea.tsx'
import { useSessionDraft } from '../../../ui/forms/useSessionDraft.ts'
import { useSubmission } from '../../../ui/forms/useSubmission.ts'
import { MemorySort } from './MemorySort.tsx'
import { memoryCategoryForKind } from './vocabulary.ts'

interface Props {
  orgSlug: string
  wsSlug: string
  agentConfigId: string
  onAdded(): void
}

/** Tells an agent something to remember. Under a title that it knows already, it asks before the old text goes. */
export function AddMemoryForm({ orgSlug, wsSlug, agentConfigId, onAdded }: Props) {
  const t = useText()
  // The agent is part of the draft's name, so what was typed for one does not turn up under
  // another. For `acme`, `main` and `a1` the title is kept under `memory.acme/main/a1.title`.
  const draft = `memory.${orgSlug}/${wsSlug}/${agentConfigId}`
  const [title, setTitle, titleTaken] = useSessionDraft(`${draft}.title`)
  const [content, setContent, contentTaken] = useSessionDraft(`${draft}.content`)
  // Starts as a medium-term instruction of the user. A save does not reset it, so a second memory
  // added in the same form begins with the sort chosen last.
  const [sort, setSort] = useState<Pick<AgentMemory, 'horizon' | 'kind'>>({
    horizon: 'medium_term',
    kind: 'user_instruction',
  })
  const [isAsking, setAsking] = useState(false)
  // The list shows what was added.
  const { isBusy, error, submit } = useSubmission(true, 'common.error', t('team.detail.addMemory'), { announces: true })
  // Compared and stored without outer blanks. Blanks alone give an empty string, which disables
  // the save button.
  const key = title.trim()
  const value = content.trim()

  // `mayReplace` is false from the save button and true from the dialog. The work returns whether
  // the question must be asked, and `setAsking` is passed along to take that answer.
  const save = (mayReplace: boolean) => {
    setAsking(false)
    return submit(async () => {
      // Once the person has agreed to replace, the list is not read: the empty array lets the
      // check below pass.
      const all = mayReplace ? [] : await listAgentMemories(orgSlug, wsSlug, agentConfigId)
      // The same words under it are those of a save whose answer got lost.
      if (all.some((one) => one.key === key && one.value !== value)) return true
      const category = memoryCategoryForKind(sort.kind)
      const memory = { key, value, category, ...sort, status: 'active', confidence: 0.8 } as const
      await upsertAgentMemory(orgSlug, wsSlug, agentConfigId, memory)
      // Comes after the write, so a failed save keeps the drafts. The texts are handed back as
      // typed, not trimmed.
      titleTaken(title)
      contentTaken(content)
      onAdded()
      return false
    }, setAsking)
  }
  return (
    <section
      aria-label={t('team.detail.addMemory')}
      className="grid gap-3 rounded-lg border border-line bg-elevated p-3"
    >
      <Input
        autoFocus
        label={t('team.detail.memoryTitle')}
        placeholder={t('team.detail.memoryKeyPlaceholder')}
        data-voice-dictation-exclude="true"
        autoCapitalize="none"
        spellCheck={false}
        value={title}
        onChange={({ target }) => setTitle(target.value)}
      />
      <MemorySort sort={sort} onChange={(changes) => setSort((before) => ({ ...before, ...changes }))} />
      <Textarea
        id="agent-memory-content"
        aria-label={t('team.detail.memoryValuePlaceholder')}
        placeholder={t('team.detail.memoryValuePlaceholder')}
        rows={4}
        value={content}
        onChange={({ target }) => setContent(target.value)}
      />
      {error && (
        <Callout tone="error" role="alert">
          {error}
        </Callout>
      )}
      <Button
        className="justify-self-end"
        disabled={!key || !value}
        aria-busy={isBusy}
        onClick={() => void save(false)}
      >
        {isBusy && <Spinner />}
        {t('common.save')}
      </Button>
      <ConfirmDialog
        isOpen={isAsking}
        title={t('memory.review.replaceTitle')}
        message={t('memory.review.replaceMessage', { title: key })}
        confirmLabel={t('memory.review.replace')}
        onConfirm={() => save(true)}
        onCancel={() => setAsking(false)}
      />
    </section>
  )
}
