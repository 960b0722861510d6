/*
 * Draws the sections of the gallery one below the other, from modules found by their place in the
 * folder. Two switches in the header act on all of them: one narrows the columns, the other
 * changes the language of the program.
 */
import { useState, type ComponentType } from 'react'
import { changeLanguage, currentLanguage } from '../../core/i18n.ts'
import { Button } from '../../ui/Button.tsx'
import { Toggle } from '../../ui/Toggle.tsx'
import { useSay } from './say.ts'

/**
 * What a section's file has to export. The glob only asserts this type, so a missing `order` or
 * `title` isn't noticed at build time by the import.
 */
interface Section {
  order: number
  title: [en: string, fr: string]
  default: ComponentType
}

/**
 * A new file in the folder appears by itself. Its id is its name without folder and ending:
 * `./sections/Rows.tsx` becomes `Rows`, used as the key and the anchor.
 */
const sections = Object.entries(import.meta.glob<Section>('./sections/*.tsx', { eager: true }))
  .map(([file, section]) => ({ ...section, id: file.slice('./sections/'.length, -'.tsx'.length) }))
  .toSorted((a, b) => a.order - b.order)

/** Every control in every state: look here before you write one. */
export default function GalleryPage() {
  const say = useSay()
  const [narrow, setNarrow] = useState(false)
  // The language that a click leads to; the button's label names it in its own words.
  const other = currentLanguage() === 'fr' ? 'en' : 'fr'
  return (
    <main className="relative h-full overflow-y-auto">
      <header className="sticky top-0 z-40 flex flex-wrap items-center gap-x-6 gap-y-2 border-b border-line bg-floor px-6 py-3">
        <h1 className="flex-1 text-lg font-semibold">{say('Gallery', 'Galerie')}</h1>
        <Toggle checked={narrow} onChange={setNarrow} label={say('Narrow', 'Étroit')} />
        <Button variant="secondary" size="sm" onClick={() => void changeLanguage(other)}>
          {say('Français', 'English')}
        </Button>
      </header>
      {sections.map(({ id, title, default: Specimens }) => (
        <section key={id} id={id} className="px-6 pt-6 pb-2">
          <h2 className="mb-3 text-sm font-semibold text-muted">{say(...title)}</h2>
          <div
            className={
              narrow ? 'grid w-72 gap-4' : 'grid grid-cols-[repeat(auto-fill,minmax(min(100%,380px),1fr))] gap-4'
            }
          >
            <Specimens />
          </div>
        </section>
      ))}
    </main>
  )
}
