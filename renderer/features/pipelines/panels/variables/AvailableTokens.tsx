/*
 * Lists the tokens that can be put into a step's texts, the custom ones above the native ones,
 * each as a button that copies it. The state of copying lives in the copy object from the caller,
 * so both lists, and other buttons given the same object, agree on what was copied.
 */
import { useText } from '../../../../core/i18n.ts'
import { SectionHeading } from '../../../../ui/layout/SectionHeading.tsx'
import { NATIVE_VARIABLES, type VariableCatalogEntry } from '../../variables/catalog.ts'
import { toTemplateToken } from '../../model/tokens.ts'
import { CopyMark } from './CopyMark.tsx'
import type { TokenCopy } from './useTokenCopy.ts'

interface ListProps {
  title: string
  /**
   * The value is the bare path, such as variables.topic. It is what goes to the copy function,
   * while toTemplateToken only makes the text on show.
   */
  entries: readonly VariableCatalogEntry[]
  copy: TokenCopy
}

/**
 * The value is also the React key and what the outcome is looked up by, so it must be unique
 * within a list. The icons of CopyMark are hidden from screen readers, so a failure is put into
 * words too.
 */
function TokenList({ title, entries, copy }: ListProps) {
  const t = useText()
  return (
    <div role="group" aria-label={title} className="grid gap-0.5">
      <p className="pt-1 text-2xs leading-4 font-semibold text-faint">{title}</p>
      {entries.map(({ value, label }) => (
        <button
          key={value}
          type="button"
          className="group -mx-2 flex min-h-8 items-center gap-2 rounded-md px-2 text-left transition hover:bg-hover"
          onClick={() => void copy.copyVariableToken(value)}
        >
          <span className="min-w-0 truncate font-mono text-xs">{toTemplateToken(value)}</span>
          <span className="min-w-0 flex-1 truncate text-2xs text-muted">{label}</span>
          <span className="shrink-0 text-faint [&>svg]:size-3.5">
            <CopyMark outcome={copy.outcomeOf(value)} />
            <span className="sr-only">
              {t(copy.outcomeOf(value) === 'failed' ? 'common.copyFailed' : 'pipelines.variables.copyToken')}
            </span>
          </span>
        </button>
      ))}
    </div>
  )
}

/** All that a text of any step can name. */
export function AvailableTokens({ custom, copy }: { custom: readonly VariableCatalogEntry[]; copy: TokenCopy }) {
  // The heading counts both lists. The custom one is left out with its title when it is empty.
  const t = useText()
  return (
    <section className="grid gap-1.5">
      <SectionHeading
        level={3}
        title={t('pipelines.variables.availableTitle')}
        count={custom.length + NATIVE_VARIABLES.length}
      />
      <p className="text-xs leading-4 text-muted">{t('pipelines.variables.availableDescription')}</p>
      {custom.length > 0 && <TokenList title={t('pipelines.variables.customVariables')} entries={custom} copy={copy} />}
      <TokenList title={t('pipelines.variables.nativeVariables')} entries={NATIVE_VARIABLES} copy={copy} />
    </section>
  )
}
