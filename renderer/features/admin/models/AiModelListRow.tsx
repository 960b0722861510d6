import type { AiModelCatalogEntry } from '../../../api/admin-records.ts'
import { useLanguage } from '../../../core/i18n.ts'
import { formatModelReleaseMonth } from '../../agents/public.ts'
import { UnsavedMark } from '../edits/UnsavedMark.tsx'
import { editsOf, toAiModelEditDraft } from './catalog.ts'
import { KindBadge, ModelStatusBadge } from './looks.tsx'

/** One model of the catalog, in two lines. */
export function AiModelListRow({ model }: { model: AiModelCatalogEntry }) {
  const language = useLanguage()
  const { displayName, modelId, kind, status, family, category, releasedAt } = model
  const month = formatModelReleaseMonth(releasedAt, language)
  return (
    <div className="grid gap-1 leading-4">
      <span className="flex items-center gap-1.5">
        <span className="min-w-0 flex-1 truncate font-medium">{displayName || modelId}</span>
        <UnsavedMark name={editsOf(model)} current={toAiModelEditDraft(model)} />
        <KindBadge kind={kind} />
        <ModelStatusBadge status={status} />
      </span>
      <span className="truncate text-xs text-muted">
        <code className="text-2xs">{modelId}</code> · {family || 'OpenAI'} · {category || '-'}
        {month && ` · ${month}`}
      </span>
    </div>
  )
}
