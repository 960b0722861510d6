/*
 * Lays out a French and an English field for one text and picks the controls by `kind`: single
 * lines, text areas, or text areas that take images. Both fields report through the same
 * `onChange`, which is told the language. The English field gets the current French text as the
 * source for its translation.
 */
import { useId } from 'react'
import type { BilingualText } from '../../../../api/admin-communications.ts'
import { Input } from '../../../../ui/Input.tsx'
import { Textarea } from '../../../../ui/Textarea.tsx'
import { TranslateField } from '../../../../ui/TranslateField.tsx'
import { useFailureNotice } from '../data/use-campaign-actions.ts'
import { CampaignImageField } from './CampaignImageField.tsx'

/**
 * Passes on only the language that changed. The owner merges it into its newest draft, so an older
 * copy of the other language can't overwrite what was typed there.
 */
export type SetText = (language: keyof BilingualText, text: string) => void

interface Props {
  /** French, which is written first, then English. */
  labels: readonly [fr: string, en: string]
  value: BilingualText
  onChange: SetText
  kind?: 'line' | 'text' | 'text with images'
  rows?: number
}

/** One text in two languages, side by side. The English one can be translated from the French. */
export function BilingualField({ labels, value, onChange, kind = 'line', rows = 4 }: Props) {
  const id = useId()
  // Used by the fields with images, where one handler takes upload and translation failures alike;
  // the other kinds can only fail at translating and have their own message.
  const tellFailure = useFailureNotice()
  const tellTranslation = useFailureNotice('api.ai.translationFailed')
  // Has no `onChange`, since the French controls differ: some hand over an event, the image field
  // hands over the text. The English controls all hand over text and can share one handler.
  const french = { label: labels[0], value: value.fr }
  const english = { label: labels[1], value: value.en, onChange: (text: string) => onChange('en', text) }
  const translation = { sourceValue: value.fr, sourceLang: 'fr', targetLang: 'en' }
  return (
    <div className="grid grid-cols-[repeat(auto-fit,minmax(min(100%,17rem),1fr))] gap-4">
      {kind === 'text with images' ? (
        <>
          <CampaignImageField {...french} rows={rows} onChange={(text) => onChange('fr', text)} onError={tellFailure} />
          <CampaignImageField {...english} rows={rows} translation={translation} onError={tellFailure} />
        </>
      ) : kind === 'text' ? (
        <>
          <Textarea
            {...french}
            id={id}
            rows={rows}
            onChange={({ currentTarget }) => onChange('fr', currentTarget.value)}
          />
          <TranslateField
            {...english}
            {...translation}
            mode="textarea"
            inputClassName="align-top"
            rows={rows}
            onError={tellTranslation}
          />
        </>
      ) : (
        <>
          <Input {...french} onChange={({ currentTarget }) => onChange('fr', currentTarget.value)} />
          <TranslateField {...english} {...translation} onError={tellTranslation} />
        </>
      )}
    </div>
  )
}
