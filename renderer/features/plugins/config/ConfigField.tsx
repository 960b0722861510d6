/*
 * Renders one configuration value as a labelled control: a switch for a flag, a text input for
 * everything else. The value stays in the parent's form as text; each change goes back through
 * onChange with the key of the field, and the input is checked anew on every render. Only whether
 * a secret is revealed and whether the input may be edited is kept here.
 */
import { Eye, EyeOff } from 'lucide-react'
import { useState } from 'react'
import { currentLanguage, useText } from '../../../core/i18n.ts'
import { errorIdOf, Field } from '../../../ui/Field.tsx'
import { IconButton } from '../../../ui/IconButton.tsx'
import { SettingsRow } from '../../../ui/layout/SettingsRow.tsx'
import { Toggle } from '../../../ui/Toggle.tsx'
import {
  fieldText,
  isOn,
  isSecretConfigKey,
  kindOf,
  readField,
  WRONG,
  type FormValues,
  type PluginConfigField,
} from '../logic/config-fields.ts'

interface Props {
  slug: string
  field: PluginConfigField
  values: FormValues
  /**
   * Takes text for every kind of field; a switch reports the string 'true' or 'false'.
   */
  onChange(key: string, text: string): void
  /**
   * Replaces the label of the field itself, as the mail form does with its translated ones.
   */
  label?: string
  /** Leaves out the description. */
  isCompact?: boolean
}

/** One value of a configuration. Neither the browser nor a password manager fills it in or keeps it. */
export function ConfigField({ slug, field, values, onChange, label: ownLabel, isCompact = false }: Props) {
  const t = useText()
  const [isRevealed, setRevealed] = useState(false)
  // The input starts read-only and unlocks on the first pointer press or focus, so that nothing is
  // filled in before someone turns to it. It never locks again while mounted.
  const [isEditable, setEditable] = useState(false)
  const { key, description, required } = field
  const label = ownLabel ?? field.label
  const kind = kindOf(field)
  const text = fieldText(field, values)
  // A required field is marked with a star, 'Host' becoming 'Host *'. A flag gets none, since a
  // switch has a value either way.
  const name = required && kind !== 'flag' ? `${label} *` : label
  const id = `plugin-${slug}-${key}`
  // This early return has to stay below the hooks above, which React needs to run in the same
  // order on every render.
  if (kind === 'flag')
    return (
      <SettingsRow label={name} hint={description}>
        <div className="flex h-8 items-center">
          <Toggle checked={isOn(text)} ariaLabel={label} onChange={(next) => onChange(key, String(next))} />
        </div>
      </SettingsRow>
    )

  const isSecret = isSecretConfigKey(key)
  // Parses the text in the current language only to see whether it can be read. The message then
  // depends on the kind: one for lists, the number message for the rest.
  const isWrong = readField(field, values, currentLanguage()) === WRONG
  const error = isWrong ? t(kind === 'list' ? 'plugins.install.notAList' : 'plugins.install.notANumber') : undefined
  const edit = () => setEditable(true)
  return (
    <Field id={id} label={name} error={error}>
      <div className="relative">
        <input
          id={id}
          name={`${id}-config`}
          type="text"
          inputMode={kind === 'number' ? 'decimal' : undefined}
          autoComplete={isSecret ? 'new-password' : slug === 'email' && key === 'email' ? 'email' : 'off'}
          autoCapitalize="off"
          spellCheck={false}
          data-voice-dictation-exclude={isSecret || undefined}
          data-lpignore="true"
          data-1p-ignore="true"
          data-form-type="other"
          readOnly={!isEditable}
          onPointerDown={edit}
          onFocus={edit}
          aria-invalid={isWrong || undefined}
          aria-describedby={errorIdOf(id, error)}
          placeholder={description ?? t('plugins.install.fieldPlaceholder', { field: field.label?.toLowerCase() })}
          value={text}
          onChange={(event) => onChange(key, event.target.value)}
          className={`quillon-input text-ellipsis ${isSecret ? 'pr-10!' : ''} ${isSecret && !isRevealed ? '[-webkit-text-security:disc]' : ''}`}
        />
        {isSecret && (
          <IconButton
            icon={isRevealed ? <EyeOff /> : <Eye />}
            label={t(isRevealed ? 'plugins.install.hideSecret' : 'plugins.install.showSecret')}
            size="sm"
            className="absolute! top-1 right-1"
            onClick={() => setRevealed(!isRevealed)}
          />
        )}
      </div>
      {description && !isCompact && <p className="text-xs leading-4 text-muted">{description}</p>}
    </Field>
  )
}
