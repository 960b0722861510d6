/*
 * Lists the variables that a text refers to as coloured tags below the field. The paths are taken
 * from the text at each drawing, and their colours come from the catalogue for the given steps.
 */
import { Braces } from 'lucide-react'
import { useText } from '../../../core/i18n.ts'
import { Tag } from '../../../ui/layout/Tag.tsx'
import type { Steps } from '../model/links.ts'
import type { VariableCatalogEntry } from '../variables/catalog.ts'
import { extractTemplateReferences, toTemplateToken } from '../model/tokens.ts'
import { useVariableCatalog } from './start-config-context.ts'

/** What may hold more than the editor lists. */
const KNOWN_ROOTS = /^(previous|card|pipeline|project|scope)\./

/**
 * The catalogue is asked first. A path it lacks is still sky under a known root: `card.foo`
 * passes, while `crad.foo` and a bare `card` without its dot turn amber.
 */
function hueOf(path: string, catalog: readonly VariableCatalogEntry[]) {
  const known = catalog.find(({ value }) => value === path)
  if (known?.group === 'variables') return 'violet'
  return known || KNOWN_ROOTS.test(path) ? 'sky' : 'amber'
}

/**
 * Kept apart so that the catalogue is read only when there is a path to show. Each path is the key
 * of its tag.
 */
function Chips({ paths, steps }: { paths: string[]; steps: Steps }) {
  const t = useText()
  const catalog = useVariableCatalog(steps)
  return (
    <div className="flex flex-wrap items-center gap-1.5">
      <span className="text-2xs text-faint">{t('pipelines.variables.fieldReferences')}</span>
      {paths.map((path) => (
        <Tag key={path} hue={hueOf(path, catalog)} icon={<Braces size={12} aria-hidden />}>
          {toTemplateToken(path)}
        </Tag>
      ))}
    </div>
  )
}

/** The values that a text names. An amber one is unknown: it may be misspelt. */
export function TemplateReferenceChips({ value, steps }: { value: string; steps: Steps }) {
  const paths = extractTemplateReferences(value)
  return paths.length ? <Chips paths={paths} steps={steps} /> : null
}
