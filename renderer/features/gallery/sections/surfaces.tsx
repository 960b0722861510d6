/*
 * Puts the coloured cards, the plain surface, the translation field and the design tokens on one
 * page. Three constant lists drive the repeated samples: each tint becomes a card, each colour a
 * swatch and each text size a line of type. The only state is the text of the first translation
 * field.
 */
import { MoreHorizontal } from 'lucide-react'
import { IconButton } from '../../../ui/IconButton.tsx'
import { PremiumCard } from '../../../ui/PremiumCard.tsx'
import { Surface } from '../../../ui/Surface.tsx'
import { TranslateField } from '../../../ui/TranslateField.tsx'
import { useState } from 'react'
import { useSay } from '../say.ts'
import { Specimen } from '../Specimen.tsx'

export const order = 6
export const title = ['Surfaces and tokens', 'Surfaces et valeurs'] as const

/**
 * Each tint also fixes a variant: amber is drawn with a ring and slate is disabled, so renaming or
 * removing either one takes its variant off the page. The position in the list is passed to the
 * card as index.
 */
const TINTS = ['sky', 'indigo', 'violet', 'amber', 'emerald', 'rose', 'slate', 'cyan'] as const
/**
 * Whole class names, because Tailwind finds classes by reading the source as text; a name put
 * together from 'bg-' and a colour would get no style unless it stood elsewhere. The caption cuts
 * off the first three characters, so 'bg-floor' reads 'floor', and an entry with another prefix
 * would be captioned wrongly.
 */
const COLOURS = [
  'bg-floor',
  'bg-surface',
  'bg-elevated',
  'bg-overlay',
  'bg-accent',
  'bg-success',
  'bg-warning',
  'bg-error',
  'bg-ai',
  'bg-slate',
  'bg-blue',
  'bg-sky',
  'bg-cyan',
  'bg-teal',
  'bg-emerald',
  'bg-amber',
  'bg-orange',
  'bg-rose',
  'bg-pink',
  'bg-violet',
  'bg-indigo',
]
/**
 * Written out in full for the same reason as the colours. Each name serves as the class and as the
 * caption at the end of its line.
 */
const SIZES = ['text-3xs', 'text-2xs', 'text-xs', 'text-sm', 'text-md', 'text-base', 'text-lg', 'text-xl']

export default function Surfaces() {
  const say = useSay()
  // Belongs to the first TranslateField, which can be typed in and has an English sentence as its
  // source. The second has a fixed empty value and a source of a single space, to show the field
  // when there is nothing to translate.
  const [text, setText] = useState('')
  // The button inside each card stops its click from bubbling; otherwise the click would also
  // reach the handlers of the card around it.
  return (
    <>
      <Specimen
        name="PremiumCard"
        from="PremiumCard.tsx"
        keys={say(
          'Enter or Space opens the card, Shift+F10 its menu.',
          'Entrée ou Espace ouvre la carte, Maj+F10 son menu.',
        )}
      >
        {TINTS.map((tint, index) => (
          <PremiumCard
            key={tint}
            tint={tint}
            index={index}
            padding="px-4 py-3"
            ring={tint === 'amber'}
            disabled={tint === 'slate'}
            onClick={() => {}}
          >
            <div className="flex items-center gap-2">
              <span className="flex-1 font-medium capitalize">{tint}</span>
              <IconButton
                size="sm"
                icon={<MoreHorizontal />}
                label={say('More', 'Plus')}
                onClick={(event) => event.stopPropagation()}
              />
            </div>
          </PremiumCard>
        ))}
      </Specimen>
      <Specimen name="Surface" from="Surface.tsx">
        <Surface className="p-4">{say('A plain block', 'Un bloc simple')}</Surface>
      </Specimen>
      <Specimen name="TranslateField" from="TranslateField.tsx">
        <TranslateField
          label={say('Message in French', 'Message en français')}
          value={text}
          onChange={setText}
          sourceValue="The release is out."
          sourceLang="en"
          targetLang="fr"
          onError={() => {}}
        />
        <TranslateField
          mode="textarea"
          label={say('Nothing to translate', 'Rien à traduire')}
          value=""
          onChange={() => {}}
          sourceValue=" "
          sourceLang="en"
          targetLang="fr"
        />
      </Specimen>
      <Specimen name={say('Colours', 'Couleurs')} from="tokens.css">
        <ul className="grid grid-cols-[repeat(auto-fill,minmax(88px,1fr))] gap-3">
          {COLOURS.map((colour) => (
            <li key={colour} className="flex flex-col gap-1 text-3xs text-muted">
              <span className={`h-8 rounded-md border border-line ${colour}`} />
              {colour.slice(3)}
            </li>
          ))}
        </ul>
      </Specimen>
      <Specimen name={say('Type', 'Texte')} from="tokens.css">
        {SIZES.map((size) => (
          <p key={size} className={`leading-tight ${size}`}>
            {say('The work is the brightest thing', 'Le travail est ce qui brille le plus')}{' '}
            <span className="text-faint">{size}</span>
          </p>
        ))}
        <p className="font-figure text-xl font-semibold tabular-nums">38 · 2.4 d</p>
        <p className="font-mono text-xs">parse-receipt.ts</p>
      </Specimen>
    </>
  )
}
