/*
 * Shows two totals for a list of verdicts, those that come out as allow and those that come out as
 * ask; denied ones are left unsaid. Nothing is stored here, so the figures follow the verdicts on
 * each render.
 */
import { useText } from '../../../core/i18n.ts'
import { countEffective, type Verdict } from '../logic/verdicts.ts'

/** How much the choice comes to, said aloud when it changes. */
export function Counts({ verdicts }: { verdicts: readonly Verdict[] }) {
  const t = useText()
  const allowed = countEffective(verdicts, 'allow')
  const approval = countEffective(verdicts, 'ask')
  return (
    <p role="status" className="flex flex-wrap items-baseline gap-x-2 text-xs leading-4.5 text-muted">
      <span>
        <strong className="font-figure text-md font-bold text-success tabular-nums">{allowed}</strong>{' '}
        {t('agent.toolAccess.countAllowed', { count: allowed })}
      </span>
      <span aria-hidden>·</span>
      <span>
        <strong className="font-figure text-md font-bold text-warning tabular-nums">{approval}</strong>{' '}
        {t('agent.toolAccess.countApproval', { count: approval })}
      </span>
    </p>
  )
}
