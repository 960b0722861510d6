/*
 * Shows the log lines of a build, with an icon for each kind. While the build runs they stand in
 * an open box that follows the newest line; afterwards the same list moves into a fold titled with
 * the number of entries. The lines arrive already translated in the build state, so only the frame
 * around them uses useText.
 */
import {
  CircleAlert,
  Columns3,
  FileText,
  GitBranch,
  Milestone,
  SquareCheck,
  Tags,
  Workflow,
  type LucideIcon,
} from 'lucide-react'
import { useLayoutEffect, useRef } from 'react'
import { useText } from '../../../../core/i18n.ts'
import { Fold } from '../../../../ui/layout/Fold.tsx'
import type { BuildEntry } from '../logic/build-progress.ts'

/**
 * Typed over every kind of entry, so a new kind does not compile until it has an icon.
 */
const ICONS: Record<BuildEntry['kind'], LucideIcon> = {
  columns_created: Columns3,
  phase: Milestone,
  card: SquareCheck,
  labels: Tags,
  relations: GitBranch,
  automations: Workflow,
  documents: FileText,
  degraded: CircleAlert,
}

function Entries({ entries }: { entries: readonly BuildEntry[] }) {
  const t = useText()
  const list = useRef<HTMLDivElement>(null)
  // Runs before the browser paints, so a new line and the scroll to it appear together. The length
  // is enough to watch, as entries are only added; the effect also runs on mounting, so a list
  // that is already long opens at its end.
  useLayoutEffect(() => {
    list.current?.scrollTo({ top: list.current.scrollHeight })
  }, [entries.length])
  return (
    <div
      ref={list}
      role="region"
      aria-label={t('wizard.exec.log')}
      // oxlint-disable-next-line jsx-a11y/no-noninteractive-tabindex -- arrows scroll it
      tabIndex={0}
      className="relative max-h-75 overflow-y-auto"
    >
      {entries.length === 0 && <p className="py-2 text-muted">{t('wizard.exec.initializing')}</p>}
      <ul>
        {entries.map(({ kind, label }, at) => {
          const Icon = ICONS[kind]
          return (
            // oxlint-disable-next-line react/no-array-index-key -- entries are only added
            <li
              key={at}
              className={`flex items-start gap-2 py-1 leading-5 ${kind === 'phase' ? 'pt-2 font-semibold' : ''}`}
            >
              <Icon
                size={14}
                aria-hidden
                className={`mt-[3px] shrink-0 ${kind === 'degraded' ? 'text-warning' : 'text-faint'}`}
              />
              <span className="min-w-0 wrap-anywhere">{label}</span>
            </li>
          )
        })}
      </ul>
    </div>
  )
}

/** What the cloud has created, as it comes in; folded away once all is there. */
export function BuildLog({ entries, isDone }: { entries: readonly BuildEntry[]; isDone: boolean }) {
  const t = useText()
  if (!isDone)
    return (
      <div className="rounded-lg border border-line bg-surface px-3.5 py-2">
        <Entries entries={entries} />
      </div>
    )
  // A finished build without entries shows nothing, whereas a running one shows the initializing
  // text in its box.
  if (!entries.length) return null
  return (
    <Fold title={t('wizard.exec.generationDetails', { count: entries.length })}>
      <Entries entries={entries} />
    </Fold>
  )
}
