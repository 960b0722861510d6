import { useId } from 'react'
import type { BilingualText } from '../../../../api/admin-communications.ts'
import { Input } from '../../../../ui/Input.tsx'
import { Textarea } from '../../../../ui/Textarea.tsx'
import { TranslateField } from '../../../../ui/TranslateField.tsx'
import { CampaignImageField } from './CampaignImageField.tsx'

export type SetText = (language: keyof BilingualText, text: string) => void

interface Props {
  /** French, which is written first, then English. */
  labels: readonly [fr: string, en: string]
  value: BilingualText
  onChange: SetText
  onError(failure: unknown): void
  kind?: 'line' | 'text' | 'text with images'
  rows?: number
}

/** One text in two languages, side by side. The English one can be translated from the French. */
export function BilingualField({ labels, value, onChange, onError, kind = 'line', rows = 4 }: Props) {
  const id = useId()
  const french = { label: labels[0], value: value.fr }
  const english = { label: labels[1], value: value.en, onChange: (text: string) => onChange('en', text), onError }
  const translation = { sourceValue: value.fr, sourceLang: 'fr', targetLang: 'en' }
  return (
    <div className="grid grid-cols-[repeat(auto-fit,minmax(min(100%,17rem),1fr))] gap-4">
      {kind === 'text with images' ? (
        <>
          <CampaignImageField {...french} rows={rows} onChange={(text) => onChange('fr', text)} onError={onError} />
          <CampaignImageField {...english} rows={rows} translation={translation} />
        </>
      ) : kind === 'text' ? (
        <>
          <Textarea
            {...french}
            id={id}
            rows={rows}
            onChange={({ currentTarget }) => onChange('fr', currentTarget.value)}
          />
          <TranslateField {...english} {...translation} mode="textarea" rows={rows} />
        </>
      ) : (
        <>
          <Input {...french} onChange={({ currentTarget }) => onChange('fr', currentTarget.value)} />
          <TranslateField {...english} {...translation} />
        </>
      )}
    </div>
  )
}
