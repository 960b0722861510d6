/*
 * Offers the fields for editing a memory's title, text and sort. It keeps no state: each change
 * goes up as a whole new draft, and the host passes it back down.
 */
import { useText } from '../../../core/i18n.ts'
import { Input } from '../../../ui/Input.tsx'
import { Textarea } from '../../../ui/Textarea.tsx'
import type { MemoryDraft } from './memory-draft.ts'
import { MemorySort } from './MemorySort.tsx'

interface Props {
  draft: MemoryDraft
  onChange(draft: MemoryDraft): void
}

export function MemoryEditFields({ draft, onChange }: Props) {
  const t = useText()
  // Lays the changed fields over the current draft, so the others survive. Typing a title sends `{
  // ...draft, title }`, with content and sort untouched. `MemorySort` gets this same function,
  // since its changes are a part of the draft too.
  const change = (changes: Partial<MemoryDraft>) => onChange({ ...draft, ...changes })
  // A title or content made of blanks alone counts as empty and shows its error at once. Otherwise
  // the spread adds nothing, and the field gets no `error` prop at all.
  return (
    <div className="grid gap-3">
      <Input
        label={t('team.detail.memoryTitle')}
        value={draft.title}
        {...(!draft.title.trim() && { error: t('api.memory.titleRequired') })}
        onChange={({ target }) => change({ title: target.value })}
      />
      <Textarea
        id="memory-content"
        label={t('memory.review.content')}
        rows={5}
        value={draft.content}
        {...(!draft.content.trim() && { error: t('api.memory.contentRequired') })}
        onChange={({ target }) => change({ content: target.value })}
      />
      <MemorySort sort={draft} onChange={change} />
    </div>
  )
}
