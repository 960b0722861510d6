import { Eye, EyeOff } from 'lucide-react'
import { useState, type CSSProperties } from 'react'
import { useText } from '../../../core/i18n.ts'
import { IconButton } from '../../../ui/IconButton.tsx'
import { Input } from '../../../ui/Input.tsx'

interface Props {
  value: string
  onChange(value: string): void
  /** The end of the stored key, by which people know it. */
  hint: string | undefined
  error?: string | undefined
}

const MASK = { WebkitTextSecurity: 'disc' } as CSSProperties
// A field for passwords is filled in and offered for saving by whatever keeps passwords.
const canMask = typeof CSS !== 'undefined' && CSS.supports('-webkit-text-security', 'disc')

/** A key goes out and never comes back: the field is for a new one. */
export function ApiKeyField({ value, onChange, hint, error }: Props) {
  const t = useText()
  const [isShown, setShown] = useState(false)
  const [wasFocused, setWasFocused] = useState(false)
  const isPlain = isShown || canMask
  return (
    <div className="relative">
      <Input
        id="profile-api-key"
        name="quillon-workspace-ai-api-key"
        label={t('aiConfig.apiKey')}
        type={isPlain ? 'text' : 'password'}
        autoComplete={isPlain ? 'off' : 'new-password'}
        style={isShown || !canMask ? undefined : MASK}
        placeholder={hint ?? 'sk-…'}
        value={value}
        {...(error && { error })}
        className="pr-10! font-mono"
        autoCapitalize="none"
        autoCorrect="off"
        spellCheck={false}
        readOnly={!wasFocused}
        data-voice-dictation-exclude="true"
        data-lpignore=""
        data-1p-ignore=""
        data-bwignore=""
        onFocus={() => setWasFocused(true)}
        onChange={(event) => onChange(event.target.value)}
      />
      <IconButton
        size="sm"
        icon={isShown ? <EyeOff /> : <Eye />}
        label={t(isShown ? 'aiConfig.hideKey' : 'aiConfig.showKey')}
        className="absolute! top-6 right-1"
        onClick={() => setShown(!isShown)}
      />
    </div>
  )
}
