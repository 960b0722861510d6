/*
 * Draws the upper half of the account form: name, provider cards, key field and, for some
 * providers, the base address. It keeps nothing of what is entered. Name and address go up through
 * onChange as partial changes to the form, while the key travels apart from them through
 * onKeyChange. Choosing a provider sends whatever withProvider makes of the whole form, so that
 * one press may change more than the provider.
 */
import { useState } from 'react'
import type { AiProvider } from '../../../api/ai-config.ts'
import { useText } from '../../../core/i18n.ts'
import { ChoiceCard } from '../../../ui/ChoiceCard.tsx'
import { Input } from '../../../ui/Input.tsx'
import { ApiKeyField } from './ApiKeyField.tsx'
import { hasBaseUrl, withProvider, type ProfileForm } from './profile-form.ts'

/**
 * Each entry holds the provider, then the text keys for its title and description, and the cards
 * follow this order. The literal types that `as const` keeps let t() and withProvider check the
 * entries.
 */
const AI_PROVIDER_OPTIONS = [
  ['openai', 'aiConfig.providerOpenAI', 'aiConfig.providerOpenAIDesc'],
  ['anthropic', 'aiConfig.providerAnthropic', 'aiConfig.providerAnthropicDesc'],
  ['openrouter', 'aiConfig.providerOpenRouter', 'aiConfig.providerOpenRouterDesc'],
  ['custom', 'aiConfig.providerCustom', 'aiConfig.providerCustomDesc'],
] as const

/**
 * These are placeholders and never reach form.baseUrl, so an untouched field stays empty. The
 * lookup is partial because the field is drawn only where hasBaseUrl agrees.
 */
const ADDRESSES: Partial<Record<AiProvider, string>> = {
  openrouter: 'https://openrouter.ai/api/v1',
  custom: 'https://ai.example.com/v1',
}

interface Props {
  form: ProfileForm
  onChange(changes: Partial<ProfileForm>): void
  apiKey: string
  onKeyChange(key: string): void
  keyHint: string | undefined
  /** The stored key belongs to another provider or address. */
  losesKey: boolean
}

/** Whose account it is, and what opens it. */
export function AccountFields({ form, onChange, apiKey, onKeyChange, keyHint, losesKey }: Props) {
  const t = useText()
  // The name can't be typed into until it has had focus once, and nothing sets this back, so it
  // stays editable while the component is mounted.
  const [wasNameFocused, setNameFocused] = useState(false)
  return (
    <>
      <Input
        id="profile-name"
        name="quillon-ai-profile-name"
        label={t('aiConfig.profileName')}
        placeholder={t('aiConfig.profileNamePlaceholder')}
        value={form.name}
        autoComplete="off"
        autoCapitalize="none"
        autoCorrect="off"
        spellCheck={false}
        readOnly={!wasNameFocused}
        onFocus={() => setNameFocused(true)}
        onChange={(event) => onChange({ name: event.target.value })}
      />
      <div role="group" aria-label={t('aiConfig.providerLabel')} className="grid gap-1.5">
        <span className="text-xs leading-4 font-semibold text-muted">{t('aiConfig.provider')}</span>
        <div className="grid gap-2 sm:grid-cols-2 xl:grid-cols-4">
          {AI_PROVIDER_OPTIONS.map(([provider, label, description]) => (
            <ChoiceCard
              key={provider}
              title={t(label)}
              description={t(description)}
              isChosen={form.provider === provider}
              onChoose={() => onChange(withProvider(form, provider))}
            />
          ))}
        </div>
      </div>
      <div className="grid items-start gap-4 sm:grid-cols-2">
        <div className="grid content-start gap-1.5">
          <ApiKeyField
            value={apiKey}
            onChange={onKeyChange}
            hint={keyHint}
            error={losesKey ? t('aiConfig.keyNeededAgain') : undefined}
          />
          <p className="text-xs leading-4.5 text-muted">{t('aiConfig.encryptionNote')}</p>
        </div>
        {hasBaseUrl(form.provider) && (
          <Input
            id="profile-base-url"
            name="quillon-ai-base-url"
            label={t('aiConfig.baseUrl')}
            placeholder={ADDRESSES[form.provider]}
            value={form.baseUrl}
            inputMode="url"
            autoComplete="off"
            autoCapitalize="none"
            spellCheck={false}
            data-voice-dictation-exclude="true"
            onChange={(event) => onChange({ baseUrl: event.target.value })}
          />
        )}
      </div>
    </>
  )
}
