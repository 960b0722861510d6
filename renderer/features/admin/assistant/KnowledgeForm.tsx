import {
  createAdminPellKnowledge,
  listAdminPellKnowledge,
  updateAdminPellKnowledge,
  type PellKnowledge,
} from '../../../api/admin-pell.ts'
import { useText } from '../../../core/i18n.ts'
import { ListField } from '../../../ui/fields/ListField.tsx'
import { NumberField } from '../../../ui/fields/NumberField.tsx'
import { Input } from '../../../ui/Input.tsx'
import { Segments } from '../../../ui/layout/Segments.tsx'
import { Textarea } from '../../../ui/Textarea.tsx'
import { Toggle } from '../../../ui/Toggle.tsx'
import { PELL_KNOWLEDGE_DEFAULTS, type KnowledgeFields } from './entries.ts'
import { EntryForm } from './EntryForm.tsx'
import type { PellFrame } from './frame.ts'
import { useEntryForm, type OpenEntry } from './use-entry-form.ts'

const LABELS = {
  title: 'titleField',
  content: 'sourceContent',
  locale: 'locale',
  keywords: 'keywords',
  enabled: 'enabled',
  priority: 'priority',
} as const satisfies Record<keyof KnowledgeFields, string>

interface Props {
  open: OpenEntry<PellKnowledge>
  entries: PellKnowledge[] | undefined
  frame: PellFrame
  onClose(): void
}

/** One thing that the assistant knows. */
export function KnowledgeForm({ open, entries, frame, onClose }: Props) {
  const t = useText()
  const labelOf = (name: keyof KnowledgeFields) => t(`admin.pell.${LABELS[name]}`)
  const { fields, set, discard, ...form } = useEntryForm<PellKnowledge, KnowledgeFields>(open, entries, {
    what: 'knowledge',
    defaults: PELL_KNOWLEDGE_DEFAULTS,
    list: listAdminPellKnowledge,
    create: createAdminPellKnowledge,
    update: updateAdminPellKnowledge,
    place: (others, made) => [made, ...others],
    labelOf,
  })
  return (
    <EntryForm
      {...form}
      label={t(form.isNew ? 'admin.pell.addKnowledge' : 'admin.pell.edit')}
      frame={frame}
      isComplete={fields.title.trim() !== '' && fields.content.trim() !== ''}
      onCancel={() => {
        discard()
        onClose()
      }}
      onLeave={onClose}
    >
      <Input label={labelOf('title')} value={fields.title} onChange={({ target }) => set('title', target.value)} />
      <div className="grid gap-1.5">
        <span aria-hidden className="text-xs leading-4 font-semibold text-muted">
          {labelOf('locale')}
        </span>
        <Segments
          label={labelOf('locale')}
          tabs={[
            { id: 'fr', label: 'FR' },
            { id: 'en', label: 'EN' },
            { id: 'all', label: t('admin.pell.localeAll') },
          ]}
          current={fields.locale}
          onChange={(locale) => set('locale', locale)}
        />
      </div>
      <ListField
        label={labelOf('keywords')}
        values={fields.keywords}
        onChange={(keywords) => set('keywords', keywords)}
      />
      <Textarea
        id="pell-source-content"
        label={labelOf('content')}
        rows={7}
        value={fields.content}
        onChange={({ target }) => set('content', target.value)}
      />
      <div className="flex flex-wrap items-end gap-6">
        <NumberField
          label={labelOf('priority')}
          value={fields.priority}
          min={-100}
          max={100}
          isWhole
          onChange={(priority) => set('priority', priority)}
        />
        <div className="flex h-8 items-center">
          <Toggle
            label={t(fields.enabled ? 'admin.pell.enabled' : 'admin.pell.disabled')}
            checked={fields.enabled}
            onChange={(enabled) => set('enabled', enabled)}
          />
        </div>
      </div>
    </EntryForm>
  )
}
