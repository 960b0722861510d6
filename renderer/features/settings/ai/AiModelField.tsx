/*
 * Edits the model of one slot, as a searchable list when the offered models are known and as a
 * text field otherwise. An empty value means the standard model, which the list shows as selected
 * and the text field shows as its placeholder. Under either one, tags describe the model in effect
 * if it is among the options.
 */
import { AudioLines, Image } from 'lucide-react'
import { useText } from '../../../core/i18n.ts'
import { Input } from '../../../ui/Input.tsx'
import { Tag } from '../../../ui/layout/Tag.tsx'
import { SelectField } from '../../../ui/select/SelectField.tsx'
import { buildModelSelectOptions, type ModelOptions } from './model-options.ts'
import type { ModelKind } from './profile-form.ts'

/** A typed name alone doesn't say what the model makes. */
const GLYPHS = { text: null, image: Image, transcription: AudioLines }

interface Props {
  id: string
  label: string
  value: string
  onChange(value: string): void
  /** What an empty slot stands for. */
  standard: string
  kind: ModelKind
  models: ModelOptions
}

/** One model: chosen where the offered ones are known, else typed. */
export function AiModelField({ id, label, value, onChange, standard, kind, models }: Props) {
  const t = useText()
  const { canList, isLoading, error } = models
  // Only the options for this slot's kind of work, so an image slot doesn't offer text models.
  const options = models.of(kind)
  // While loading or after an error the text field stands in, so a model can be entered
  // regardless. A known but empty list also leads to the text field, with a note below it.
  const isKnown = canList && !isLoading && !error
  const Glyph = GLYPHS[kind]
  // With value '' and standard 'a' this looks for 'a', so the tags describe the standard. A typed
  // name that isn't offered finds nothing and gets no tags.
  const chosen = options.find((option) => option.id === (value || standard))
  return (
    <div className="grid content-start gap-1.5">
      {isKnown && options.length > 0 ? (
        <SelectField
          id={id}
          label={label}
          value={value || standard}
          options={buildModelSelectOptions(options, value, standard)}
          searchable
          searchPlaceholder={t('aiConfig.modelSearchPlaceholder')}
          emptyMessage={t('aiConfig.modelOptionsEmpty')}
          dropdownMaxHeight={360}
          dropdownMinWidth={300}
          onChange={onChange}
        />
      ) : (
        <div className="relative">
          <Input
            id={id}
            name={`quillon-ai-model-${id}`}
            label={label}
            value={value}
            placeholder={standard}
            className={Glyph ? 'pr-8!' : ''}
            autoComplete="off"
            autoCapitalize="none"
            spellCheck={false}
            data-voice-dictation-exclude="true"
            onChange={(event) => onChange(event.target.value)}
          />
          {Glyph && (
            <Glyph size={14} aria-hidden className="pointer-events-none absolute right-2.5 bottom-2.75 text-faint" />
          )}
        </div>
      )}
      {isKnown && options.length === 0 && <p className="text-xs text-muted">{t('aiConfig.modelOptionsEmpty')}</p>}
      {chosen && (
        <p className="flex flex-wrap gap-1">
          {[chosen.category, chosen.ownedBy].map((word) => word && <Tag key={word}>{word}</Tag>)}
        </p>
      )}
    </div>
  )
}
