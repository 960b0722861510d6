/*
 * Shows how a run stands and what a person can do about it. `WorkflowRun` picks the view from the
 * status: a run waiting for recovery gets the `Recovery` block, and the link below leads to the
 * run's page in any case where the id is known. `Recovery` sends its choices through `recover` of
 * the launch state and keeps only its dialogs and the picked replacement to itself. The permission
 * `pipeline.run` decides who sees the actions.
 */
import { ArrowUpRight, TriangleAlert } from 'lucide-react'
import { useState } from 'react'
import { usePermissions } from '../../../contexts/permissions.ts'
import { workspacePath } from '../../../contexts/session/last-workspace.ts'
import { textFor, useText } from '../../../core/i18n.ts'
import type { TextKey } from '../../../core/texts.ts'
import { Button } from '../../../ui/Button.tsx'
import { ButtonLink } from '../../../ui/ButtonLink.tsx'
import { ConfirmDialog } from '../../../ui/ConfirmDialog.tsx'
import { Modal } from '../../../ui/Modal.tsx'
import { SelectField } from '../../../ui/select/SelectField.tsx'
import { Spinner } from '../../../ui/Spinner.tsx'
import { useCardDetail } from '../../cards/public.ts'
import { agentOptions } from './agent-options.tsx'
import {
  collectInvolvedAgentNames,
  currentStepLabel,
  replacementScope,
  resolveFailedStepAgentName,
} from './recovery.ts'
import type { WorkflowLaunch } from './use-workflow-launch.ts'

/** What a person has to do on the run's page. */
const ASKED = new Map<string | null | undefined, TextKey>([
  ['waiting_approval', 'pipelines.launch.decide'],
  ['waiting_input', 'pipelines.launch.answer'],
])

/**
 * Without a status the link is the quiet one that just opens the run.
 */
export function WorkflowRunLink({ runId, status }: { runId: string; status?: string | null }) {
  const t = useText()
  const { can } = usePermissions()
  // Someone who may not run pipelines gets the plain link even while the run waits for an
  // approval, because they could not give it.
  const asked = can('pipeline.run') ? ASKED.get(status) : undefined
  const { project } = useCardDetail()
  return (
    <ButtonLink
      variant={asked ? 'primary' : 'ghost'}
      size="sm"
      className={`justify-self-start ${asked ? '' : '-ml-3'}`}
      to={`${workspacePath(project)}/pipelines/${encodeURIComponent(runId)}`}
    >
      {t(asked ?? 'pipelines.launch.viewExecution')}
      <ArrowUpRight size={14} aria-hidden />
    </ButtonLink>
  )
}

/** A step has failed: the person says who goes on, or that nobody does. */
function Recovery({ launch, run }: { launch: WorkflowLaunch; run: NonNullable<WorkflowLaunch['run']> }) {
  // The hooks and dialog states come before the permission check further down, since hooks must
  // run in the same order on every render.
  const t = useText()
  const { can } = usePermissions()
  const { action, recover } = launch
  const agents = launch.preview?.agents ?? []
  const [isReplacing, setReplacing] = useState(false)
  const [isStopping, setStopping] = useState(false)
  // An empty string means that nobody is picked yet, and keeps the confirming button disabled.
  const [replacementId, setReplacementId] = useState('')
  // Kept apart from `agent`, which always has a text. Without a known name the retry button says
  // just that, and the dialog leaves out the line about the current agent.
  const known = resolveFailedStepAgentName(run, agents)
  const agent = known ?? t('pipelines.launch.unknownAgent')
  // Any action under way blocks retry, replace and stop together, so two decisions about the same
  // failure are not sent at once from here.
  const isBusy = action !== null
  const replace = async () => {
    // A falsy answer means that it did not go through: the dialog stays open with the choice
    // intact, and the error is shown inside it.
    if (!(await recover('replace_agent', replacementId))) return
    setReplacing(false)
    setReplacementId('')
  }
  // Shared by both views below, so people without the permission still learn which step failed and
  // whose it was.
  const title = (
    <p className="font-semibold">{t('pipelines.launch.failureTitle', { step: currentStepLabel(run), agent })}</p>
  )
  const frame = 'grid gap-3 rounded-lg border border-warning/28 bg-warning/6 p-3'
  if (!can('pipeline.run')) return <div className={frame}>{title}</div>
  // The error is drawn in the replacement dialog as well as in `WorkflowRun`, whose own message
  // lies outside the dialog. The text on the scope is looked up by what `replacementScope`
  // returns, so a new scope needs a text key of its own.
  return (
    <div className={frame}>
      <div>
        {title}
        <p className="text-muted">{t('pipelines.launch.failureHelp')}</p>
      </div>
      <div className="flex flex-wrap gap-2">
        <Button size="sm" disabled={isBusy} onClick={() => void recover('retry_same')}>
          {action === 'retry_same' && <Spinner />}
          {known ? t('pipelines.launch.retrySame', { agent }) : t('common.retry')}
        </Button>
        <Button size="sm" variant="secondary" disabled={isBusy} onClick={() => setReplacing(true)}>
          {t('pipelines.launch.chooseReplacement')}
        </Button>
        <Button size="sm" variant="ghost" disabled={isBusy} onClick={() => setStopping(true)}>
          {t('pipelines.launch.stop')}
        </Button>
      </div>
      <Modal
        isOpen={isReplacing}
        size="sm"
        title={t('pipelines.launch.replaceTitle')}
        onClose={() => setReplacing(false)}
        footer={
          <div className="flex justify-end gap-2">
            <Button variant="ghost" size="sm" onClick={() => setReplacing(false)}>
              {t('common.cancel')}
            </Button>
            <Button size="sm" disabled={!replacementId || isBusy} onClick={() => void replace()}>
              {t('pipelines.launch.replaceAndRetry')}
            </Button>
          </div>
        }
      >
        <div className="grid gap-3">
          {known && <p className="text-muted">{t('pipelines.launch.replaceCurrent', { agent })}</p>}
          <SelectField
            label={t('pipelines.launch.replacementAgent')}
            placeholder={t('pipelines.launch.chooseAgent')}
            searchable
            searchPlaceholder={t('pipelines.launch.searchAgents')}
            value={replacementId}
            options={agentOptions(agents, t)}
            onChange={setReplacementId}
          />
          <p className="text-xs text-muted">{t(`pipelines.launch.replaceScope.${replacementScope(run)}`)}</p>
          {launch.error && (
            <p role="alert" className="text-xs text-error">
              {launch.error}
            </p>
          )}
        </div>
      </Modal>
      <ConfirmDialog
        isOpen={isStopping}
        danger
        title={t('pipelines.launch.stopTitle')}
        message={t('pipelines.launch.stopHelp')}
        confirmLabel={t('pipelines.launch.stop')}
        onConfirm={async () => {
          // The confirmation closes on success alone; after a failure it stays, and the person can
          // try again or cancel.
          if (await recover('stop')) setStopping(false)
        }}
        onCancel={() => setStopping(false)}
      />
    </div>
  )
}

/** How the workflow of the card gets on. */
export function WorkflowRun({ launch }: { launch: WorkflowLaunch }) {
  const t = useText()
  const { run, status, runId, preview } = launch
  // The run can be missing while its id is already known. Then there are no names and no step, but
  // the status and the link still show.
  const agents = run ? collectInvolvedAgentNames(run, preview?.agents ?? []) : []
  // Only this status swaps the spinner for the warning sign and opens the recovery. Waiting for an
  // approval or an answer keeps the spinner and makes the link stand out instead.
  const isStuck = status === 'waiting_recovery'
  return (
    <>
      <div role="status" className="flex items-start gap-2.5">
        {isStuck ? <TriangleAlert size={16} aria-hidden className="mt-0.5 text-warning" /> : <Spinner />}
        <div className="min-w-0">
          <p className="font-semibold">{textFor(`pipelines.launch.status.${status}`, status ?? '')}</p>
          {run && <p className="text-muted">{t('pipelines.launch.currentStep', { step: currentStepLabel(run) })}</p>}
          {agents.length > 0 && (
            <p className="text-muted">{t('pipelines.launch.involvedAgents', { agents: agents.join(', ') })}</p>
          )}
        </div>
      </div>
      {run && isStuck && <Recovery launch={launch} run={run} />}
      {launch.error && (
        <p role="alert" className="text-xs text-error">
          {launch.error}
        </p>
      )}
      {runId && <WorkflowRunLink runId={runId} status={status} />}
    </>
  )
}
