/*
 * Draws a strip of three cells: the share that is done beside a ring, the number of cards, and a
 * button with the members' faces that opens the `share` panel. The cards and the progress come in
 * as props from a scope summary, while the members and `isPartial` are read from the project's
 * context.
 */
import { useText } from '../../../core/i18n.ts'
import { formatPercent } from '../../../ui/format/number-format.ts'
import { AvatarStack } from '../../../ui/people/AvatarStack.tsx'
import type { ScopeSummary } from '../logic/scope-summary.ts'
import { useProjectData, useProjectPlace } from '../page-context.ts'
import { Ring } from './Ring.tsx'

/** How far the project's one board is, and who works on it. */
export function ProgressCard({ cards, progress }: ScopeSummary) {
  const t = useText()
  // While `isPartial` holds, the ring gets 0 and both figures show '…', so no unfinished count is
  // read as a result. The members do not wait for it. Agents are left out of the faces but count
  // in the button's label.
  const { members, isPartial } = useProjectData()
  const { openPanel } = useProjectPlace()
  return (
    <div className="flex h-18 shrink-0 items-center divide-x divide-line rounded-lg border border-line bg-surface shadow-card [&>*]:px-4">
      <div className="flex items-center gap-3">
        <Ring share={isPartial ? 0 : progress} className="size-10" />
        <p className="text-xs leading-4 text-muted">
          <b className="block font-figure text-lg leading-6 font-semibold text-ink">
            {isPartial ? '…' : formatPercent(progress)}
          </b>
          {t('overview.viewTileDoneLabel')}
        </p>
      </div>
      <p className="text-xs leading-4 text-muted">
        <b className="block font-figure text-lg leading-6 font-semibold text-ink tabular-nums">
          {isPartial ? '…' : cards.length}
        </b>
        {t('overview.headerCards', { count: cards.length })}
      </p>
      <button
        type="button"
        aria-label={t('overview.members', { count: members.length })}
        className="grid h-full content-center rounded-r-lg text-left text-xs leading-4 text-muted -outline-offset-2 hover:bg-hover hover:text-ink"
        onClick={() => openPanel('share')}
      >
        <span className="flex h-6 items-center">
          <AvatarStack people={members.filter(({ isAgent }) => !isAgent)} max={4} />
        </span>
        {t('overview.headerMembers', { count: members.length })}
      </button>
    </div>
  )
}
