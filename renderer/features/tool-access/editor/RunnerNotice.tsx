/*
 * Holds two warnings about runners, along with the key and the wording by which runners are told
 * apart on screen. PartialRunnerNotice asks for consent runner by runner and hands the answer to
 * its parent; RefusalNotice only informs. Neither filters by fidelity, so the caller has to pass
 * just the runners concerned.
 */
import type { RunnerContext } from '../../../api/tool-access.ts'
import { useText } from '../../../core/i18n.ts'
import { Button } from '../../../ui/Button.tsx'
import { Callout } from '../../../ui/layout/Callout.tsx'
import { UNVERIFIED } from '../../../../shared/tool-access/policy.ts'
import { getLocalRunnerProviderLabels } from '../logic/local-models.ts'
import { CheckLine } from './CheckLine.tsx'

/** Equal computers share provider and fingerprint. */
export const runnerKey = ({ provider, machineId, fingerprint }: RunnerContext) =>
  `${provider} ${machineId} ${fingerprint}`

/** "Codex on Ada's laptop". */
export function useRunnerWords() {
  const t = useText()
  // The wider type admits that a provider may have no label; its raw name is then shown.
  const labels: Partial<Record<string, string>> = getLocalRunnerProviderLabels(t)
  return ({ provider, label }: RunnerContext) =>
    t('agent.toolAccess.runnerOnHost', { runner: labels[provider] ?? provider, host: label })
}

interface Props {
  runners: readonly RunnerContext[]
  disabled: boolean
  onAccept(runner: RunnerContext): void
  /**
   * Without it the notice has no details button.
   */
  onDetails?(): void
}

/** Runners that can be held to the policy only in part: somebody has to accept that first. */
export function PartialRunnerNotice({ runners, disabled, onAccept, onDetails }: Props) {
  const t = useText()
  const wordsOf = useRunnerWords()
  return (
    <Callout
      tone="warning"
      action={
        onDetails && (
          <Button variant="ghost" size="sm" onClick={onDetails}>
            {t('agent.toolAccess.partialRunnerDetails')}
          </Button>
        )
      }
    >
      <ul className="grid gap-2.5">
        {runners.map((runner) => {
          // Used twice, in the sentence and in the spoken label of the box, so that several boxes
          // with the same text can be told apart. An unverified runner gets a text in place of the
          // box, since there is no real fingerprint to tie a consent to.
          const words = wordsOf(runner)
          return (
            <li key={runnerKey(runner)} className="grid gap-1.5">
              <p>{t('agent.toolAccess.partialRunnerNotice', { runner: words })}</p>
              {runner.fingerprint === UNVERIFIED ? (
                <p className="text-muted">{t('agent.toolAccess.partialBlocked')}</p>
              ) : (
                <CheckLine
                  checked={false}
                  disabled={disabled}
                  label={t('agent.toolAccess.acceptPartial')}
                  about={words}
                  onChange={() => onAccept(runner)}
                />
              )}
            </li>
          )
        })}
      </ul>
    </Callout>
  )
}

/** Said before the first mission fails: these runners take their own tools only together. */
export function RefusalNotice({ runners }: { runners: readonly RunnerContext[] }) {
  const t = useText()
  // Has to come after useText, as hooks must run in the same order on every render.
  if (runners.length === 0) return null
  const labels: Partial<Record<string, string>> = getLocalRunnerProviderLabels(t)
  // Several machines can share a provider, so names are made unique: two Codex hosts and one other
  // give two names, not three.
  const names = [...new Set(runners.map(({ provider }) => labels[provider] ?? provider))].join(', ')
  return (
    <Callout tone="warning" role="status">
      <strong className="font-semibold">{t('agent.toolAccess.runnerRefuses', { runner: names })}</strong>{' '}
      <span className="text-muted">{t('agent.toolAccess.runnerRefusesHint')}</span>
    </Callout>
  )
}
