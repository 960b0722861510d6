import { useText } from '../../../core/i18n.ts'
import { Input } from '../../../ui/Input.tsx'
import { SelectField } from '../../../ui/select/SelectField.tsx'
import { Textarea } from '../../../ui/Textarea.tsx'
import { useHorizonOptions, useKindOptions } from './options.ts'
import type { MemoryDraft } from './memory-draft.ts'

interface Props {
  draft: MemoryDraft
  onChange(draft: MemoryDraft): void
}

export function MemoryEditFields({ draft, onChange }: Props) {
  const t = useText()
  const horizons = useHorizonOptions()
  const kinds = useKindOptions()
  return (
    <div className="grid grid-cols-1 gap-3">
      <Input
        label={t('team.detail.memoryTitle')}
        value={draft.title}
        {...(!draft.title.trim() && { error: t('api.memory.titleRequired') })}
        onChange={({ target }) => onChange({ ...draft, title: target.value })}
      />
      <Textarea
        id="memory-content"
        label={t('memory.review.content')}
        rows={5}
        value={draft.content}
        {...(!draft.content.trim() && { error: t('api.memory.contentRequired') })}
        onChange={({ target }) => onChange({ ...draft, content: target.value })}
      />
      <div className="grid grid-cols-2 gap-3">
        <SelectField
          label={t('team.detail.memoryHorizonLabel')}
          value={draft.horizon}
          options={horizons}
          onChange={(horizon) => onChange({ ...draft, horizon })}
        />
        <SelectField
          label={t('team.detail.memoryType')}
          value={draft.kind}
          options={kinds}
          searchable
          onChange={(kind) => onChange({ ...draft, kind })}
        />
      </div>
    </div>
  )
}
