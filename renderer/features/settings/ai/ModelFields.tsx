/*
 * Shows a field for each model slot, with a line above that tells where the offered models come
 * from. The target and the form's provider decide whether there is a source to list from; its
 * options and status are shared by all the fields. Each field reports its own slot as a partial
 * change to the form.
 */
import { useText } from '../../../core/i18n.ts'
import type { TextKey } from '../../../core/texts.ts'
import { SectionHeading } from '../../../ui/layout/SectionHeading.tsx'
import { AiModelField } from './AiModelField.tsx'
import type { ProfileTarget } from './AiProfileEditor.tsx'
import { formatModelSyncDate, useModelOptions, type ModelOptions, type ModelSource } from './model-options.ts'
import { MODEL_SLOTS, standardModelsOf, type ProfileForm } from './profile-form.ts'

interface Props {
  orgSlug: string
  wsSlug: string
  target: ProfileTarget
  form: ProfileForm
  onChange(changes: Partial<ProfileForm>): void
}

/** Only this provider tells what it offers, and only to a key that is stored. */
function sourceOf(target: ProfileTarget, form: ProfileForm): ModelSource {
  // The server's account doesn't depend on the form, since its provider can't be changed in the
  // editor.
  if (target.kind === 'server') return { source: 'server' }
  // Null means no listing, so names are typed. Both providers must be OpenAI: if the stored one is
  // Anthropic and the form was just switched to OpenAI, the stored key still belongs to Anthropic.
  // Switching the form away from OpenAI ends the listing too.
  if (target.kind === 'new' || form.provider !== 'openai' || target.profile.provider !== 'openai') return null
  return { source: 'profile', profileId: target.profile.id }
}

/**
 * Partial on purpose: an origin that isn't listed here falls back to the text for no sync.
 */
const SYNC_WORDS: Partial<Record<string, TextKey>> = {
  api: 'aiConfig.modelSyncApi',
  cache: 'aiConfig.modelSyncCache',
  catalog: 'aiConfig.modelSyncCatalog',
}

/**
 * The order of the checks matters. Without a source neither loading nor errors apply, and counts
 * and date are shown only once a listing has arrived without an error.
 */
function ListingStatus({ models }: { models: ModelOptions }) {
  const t = useText()
  const { canList, isLoading, error, from, fetchedAt, isStale } = models
  if (!canList) return t('aiConfig.manualModelsHint')
  if (isLoading) return t('aiConfig.modelOptionsLoading')
  if (error) return <span className="text-warning">{error}</span>
  const counts = { text: models.of('text').length, image: models.of('image').length }
  return (
    <>
      {t('aiConfig.modelSyncStatus', {
        source: t(SYNC_WORDS[from] ?? 'aiConfig.modelSyncNone'),
        date: formatModelSyncDate(fetchedAt),
      })}
      {' · '}
      {t('aiConfig.modelCounts', { ...counts, transcription: models.of('transcription').length })}
      {isStale && <span className="text-warning"> · {t('aiConfig.modelOptionsStale')}</span>}
    </>
  )
}

/** Which model does which kind of work. */
export function ModelFields({ orgSlug, wsSlug, target, form, onChange }: Props) {
  const t = useText()
  // The source is worked out on every render, so changing the provider in the form changes it
  // before anything is saved.
  const models = useModelOptions(orgSlug, wsSlug, sourceOf(target, form))
  // These follow the provider in the form, not the stored one, so empty slots show the standards
  // of the provider just chosen.
  const standards = standardModelsOf(form.provider)
  return (
    <section>
      <SectionHeading title={t('aiConfig.models')} level={4} />
      <p className="mb-3 text-xs leading-4.5 text-muted">
        <ListingStatus models={models} />
      </p>
      <div className="grid gap-4 sm:grid-cols-2">
        {MODEL_SLOTS.map(([slot, word, kind]) => (
          <AiModelField
            key={slot}
            id={`profile-${slot.replace('Model', '')}`}
            label={t(`aiConfig.${word}`)}
            value={form[slot]}
            standard={standards[slot]}
            kind={kind}
            models={models}
            onChange={(value) => onChange({ [slot]: value })}
          />
        ))}
      </div>
    </section>
  )
}
