import type { AiModelCatalogEntry } from '../../../api/admin-records.ts'
import type { Language } from '../../../core/i18n.ts'
import { formatModelReleaseMonth } from '../../agents/public.ts'
import { UnsavedMark } from '../edits/UnsavedMark.tsx'
import { ModelBadges, type ModelWords } from './looks.tsx'

interface Props {
  model: AiModelCatalogEntry
  isUnsaved: boolean
  words: ModelWords
  language: Language
}

/** One model of the catalog, in two lines. */
export function AiModelListRow({ model, isUnsaved, words, language }: Props) {
  const { displayName, modelId, family, category, releasedAt } = model
  const month = formatModelReleaseMonth(releasedAt, language)
  return (
    // Blocks beside a float are laid out in half the time that boxes in boxes take.
    <div className="leading-4">
      <span className="float-right whitespace-nowrap">
        {isUnsaved && <UnsavedMark />}
        <ModelBadges model={model} words={words} />
      </span>
      <span className="block truncate font-medium">{displayName || modelId}</span>
      <span className="mt-1 block truncate text-xs leading-4 text-muted">
        <code className="text-2xs">{modelId}</code> · {family || 'OpenAI'} · {category || '-'}
        {month && ` · ${month}`}
      </span>
    </div>
  )
}
