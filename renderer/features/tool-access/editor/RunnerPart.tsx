/*
 * Shows each runner with its fidelity and, where that is partial, the boxes for accepting it. The
 * boxes read their state from the draft and write to it through the editing object, so nothing is
 * kept here. Around the rows come the loading and error states of the preview, and a warning while
 * a partial runner still lacks consent.
 */
import type { RunnerContext } from '../../../api/tool-access.ts'
import { useText } from '../../../core/i18n.ts'
import { Button } from '../../../ui/Button.tsx'
import { Spinner } from '../../../ui/Spinner.tsx'
import { isPartialRunnerAccepted, isRunnerUpdateTrusted, UNVERIFIED } from '../../../../shared/tool-access/policy.ts'
import type { OpenEditing } from '../data/editing.ts'
import { CheckLine } from './CheckLine.tsx'
import { FidelityBadge } from './FidelityBadge.tsx'
import { ToolAccessInfoTip } from './ToolAccessInfoTip.tsx'
import { runnerKey, useRunnerWords } from './RunnerNotice.tsx'

/**
 * One row per runner. A partial one gets the consent box, and a second box for updates just when
 * it has both a machine id and a trust signature. The refusal line is found with includes, which
 * compares by identity, so the refusing list must hold the same objects as the runner list and not
 * copies.
 */
function RunnerFidelityRow({ editing, runner }: { editing: OpenEditing; runner: RunnerContext }) {
  const t = useText()
  const { work, isEditable, refusing } = editing
  const { provider, fingerprint, fidelity } = runner
  // The hook gives back a function, which is called at once for this runner.
  const label = useRunnerWords()(runner)
  // An unverified fingerprint locks both boxes even for somebody who may edit.
  const disabled = !isEditable || fingerprint === UNVERIFIED
  return (
    <li className="grid gap-2 rounded-md border border-line p-2.5">
      <div className="flex items-start justify-between gap-2">
        <span className="min-w-0 text-xs leading-5 font-medium wrap-anywhere">{label}</span>
        <FidelityBadge fidelity={fidelity} />
      </div>
      {fidelity === 'partial' && (
        <>
          <CheckLine
            checked={isPartialRunnerAccepted(work.draft, provider, fingerprint)}
            disabled={disabled}
            label={t('agent.toolAccess.acceptPartial')}
            about={label}
            onChange={() => editing.toggleRunner(runner)}
          />
          {runner.machineId && runner.trustSignature && (
            <CheckLine
              checked={isRunnerUpdateTrusted(work.draft, runner)}
              disabled={disabled}
              label={t('agent.toolAccess.practicalRunnerUpdates')}
              about={label}
              hint={t('agent.toolAccess.practicalRunnerUpdatesHint')}
              onChange={() => editing.toggleUpdates(runner)}
            />
          )}
        </>
      )}
      {refusing.includes(runner) && (
        <p className="text-xs leading-4.5 text-warning">{t('agent.toolAccess.runnerWholeOnly')}</p>
      )}
      {fidelity === 'unsupported' && (
        <p className="text-xs leading-4.5 text-muted">{t('agent.toolAccess.unsupportedRunner')}</p>
      )}
    </li>
  )
}

/** How far the runners can be held to the draft. */
export function RunnerPart({ editing }: { editing: OpenEditing }) {
  const t = useText()
  const { work, runners, preview, verdicts, isPartialAccepted } = editing
  // Denied tools do not count: a draft that denies every partial tool needs no consent from
  // anybody.
  const usesPartial = verdicts.some(({ tool, decision }) => tool.fidelity === 'partial' && decision !== 'deny')
  // Any one of these is reason enough to show the part: a provider in the catalog, known runners,
  // a preview under way, or one that failed and needs its retry button.
  const isShown = work.catalog.context?.provider || runners.length > 0 || preview.isLoading || preview.error
  // Partial tools in use show the part even without any runner, so that the warning at its end has
  // a place. That warning waits until loading is over, because the consent is judged anew once the
  // runners are known.
  if (!isShown && !usesPartial) return null
  return (
    <div className="grid gap-2 border-t border-line pt-4">
      <div className="flex items-center gap-1">
        <h4 className="leading-6 font-semibold">{t('agent.toolAccess.runnerFidelity')}</h4>
        <ToolAccessInfoTip text={t('agent.toolAccess.runnerFidelityTooltip')} />
        {preview.isLoading && (
          <span role="status" className="ml-auto text-muted">
            <Spinner />
            <span className="sr-only">{t('common.loading')}</span>
          </span>
        )}
      </div>
      {preview.error && (
        <div role="alert" className="flex flex-wrap items-center gap-2 text-xs leading-4.5 text-error">
          <span className="min-w-0 flex-1">{preview.error}</span>
          <Button variant="secondary" size="sm" onClick={preview.retry}>
            {t('common.retry')}
          </Button>
        </div>
      )}
      {runners.length > 0 ? (
        <ul className="grid gap-2">
          {runners.map((runner) => (
            <RunnerFidelityRow key={runnerKey(runner)} editing={editing} runner={runner} />
          ))}
        </ul>
      ) : (
        <p className="text-xs leading-4.5 text-muted">{t('agent.toolAccess.runnerContextPending')}</p>
      )}
      {usesPartial && !isPartialAccepted && !preview.isLoading && (
        <p className="text-xs leading-4.5 text-warning">{t('agent.toolAccess.partialBlocked')}</p>
      )}
    </div>
  )
}
