/*
 * Draws the panel that starts a card's workflow and then follows its run. `useWorkflowLaunch`
 * holds the preview, the issues and the run; the panel itself remembers only whether it was open
 * and which state of the run was put away. With a preview loaded it shows either the form or the
 * run, depending on whether there is a run id. The form leads to missing inputs by the element ids
 * that `WorkflowInputRow` sets.
 */
import { Play, X } from 'lucide-react'
import { useEffect, useEffectEvent, useRef, useState } from 'react'
import { useText } from '../../../core/i18n.ts'
import { Button } from '../../../ui/Button.tsx'
import { IconButton } from '../../../ui/IconButton.tsx'
import { Callout } from '../../../ui/layout/Callout.tsx'
import { Fold } from '../../../ui/layout/Fold.tsx'
import { PaneLoading } from '../../../ui/layout/PaneState.tsx'
import { RetryCallout } from '../../../ui/layout/RetryCallout.tsx'
import { Spinner } from '../../../ui/Spinner.tsx'
import { Tooltip } from '../../../ui/Tooltip.tsx'
import { useWorkflowLaunch, type WorkflowLaunch } from './use-workflow-launch.ts'
import { WorkflowInputs } from './WorkflowInputs.tsx'
import { WorkflowRun } from './WorkflowRun.tsx'

/**
 * Focus comes without scrolling, so that the second call alone decides the position and puts the
 * row in the middle. A row that is not on the page is passed over.
 */
function focusInput(inputId: string) {
  const row = document.getElementById(`workflow-input-${inputId}`)
  row?.focus({ preventScroll: true })
  row?.scrollIntoView({ block: 'center' })
}

/** Says what is still missing, and leads there. */
function Readiness({ issues }: Pick<WorkflowLaunch, 'issues'>) {
  const t = useText()
  // Only issues that name an input can be led to. With three issues of which two name one, the
  // button says 2 and jumps to the first of them.
  const missing = issues.filter(({ inputId }) => inputId)
  const first = missing[0]?.inputId
  if (first)
    return (
      <Button variant="ghost" size="sm" className="-ml-3" onClick={() => focusInput(first)}>
        {t('pipelines.launch.blockerCount', { count: missing.length })}
      </Button>
    )
  // Reached when no issue belongs to an input: there is nowhere to jump, so a plain count stands
  // in place of the button.
  if (issues.length)
    return (
      <p role="alert" className="text-xs text-warning">
        {t('pipelines.launch.blockingIssueCount', { count: issues.length })}
      </p>
    )
  return (
    <p role="status" className="text-xs text-muted">
      {t('pipelines.launch.ready')}
    </p>
  )
}

function LaunchForm({ launch }: { launch: WorkflowLaunch }) {
  const t = useText()
  const { preview, issues, canLaunch, action, error } = launch
  if (!preview) return null
  // Instructions of nothing but blanks become an empty string, which leaves out the fold.
  const instructions = preview.startConfig.sharedAgentInstructions.trim()
  return (
    <>
      <p className="text-muted">{t('pipelines.launch.intro')}</p>
      {!preview.canModifyConfiguration && <Callout>{t('pipelines.launch.configurationReadOnly')}</Callout>}
      {instructions && (
        <Fold title={t('pipelines.launch.instructions')}>
          <p className="whitespace-pre-wrap text-muted">{instructions}</p>
        </Fold>
      )}
      {preview.startConfig.inputs.length > 0 && <WorkflowInputs launch={launch} />}
      {error && (
        <p role="alert" className="text-xs text-error">
          {error}
        </p>
      )}
      <div className="flex flex-wrap items-center justify-between gap-2">
        <Readiness issues={issues} />
        <Tooltip text={issues[0]?.message ?? t('pipelines.launch.launchBlocked')} disabled={canLaunch || !!action}>
          <Button
            size="sm"
            disabled={!canLaunch}
            onClick={({ currentTarget }) => {
              // The run takes the button's place.
              currentTarget.closest<HTMLElement>('[role="group"]')?.focus()
              // Not awaited: the form learns how the launch gets on from `action` and `error`.
              void launch.launch()
            }}
          >
            {action === 'launch' ? <Spinner /> : <Play size={14} aria-hidden />}
            {t('pipelines.launch.cta')}
          </Button>
        </Tooltip>
      </div>
    </>
  )
}

interface Props {
  open: boolean
  /**
   * Called after the present state of the run has been marked as put away; the parent is expected
   * to set `open` to false.
   */
  onClose(): void
}

/** Starts the workflow of the open card, and shows its run until the person has put it away. */
export function CardWorkflowLaunch({ open, onClose }: Props) {
  const t = useText()
  const launch = useWorkflowLaunch()
  const { preview, status, runId } = launch
  // The `runId:status` pair that was showing when the panel was last closed, or null.
  const [dismissed, setDismissed] = useState<string | null>(null)
  // Calls the latest `retry` without making it a dependency, so the effect below runs on a change
  // of `open` and not whenever the hook returns a new function.
  const refresh = useEffectEvent(launch.retry)
  // Starts out equal to `open`: a panel mounted already open does not refresh, and only a later
  // change from closed to open does.
  const wasOpen = useRef(open)
  const box = useRef<HTMLElement>(null)
  useEffect(() => {
    if (open && !wasOpen.current) refresh()
    wasOpen.current = open
    // The button that opens it stands far above.
    if (open) box.current?.focus()
  }, [open])

  // It comes back once the run stands in another way.
  const shown = runId ? `${runId}:${status}` : null
  // Being open outweighs a dismissal. Closing at `r1:running` hides the panel while that pair
  // lasts; at `r1:waiting_recovery` the pair differs and the panel shows again by itself. This
  // return has to stay below the hooks, which must run on every render.
  if (!open && (!shown || shown === dismissed)) return null
  const close = () => {
    // Closing the form without a run stores null, so a run that begins afterwards is not taken for
    // one already put away.
    setDismissed(shown)
    onClose()
  }
  const title = t(shown ? 'pipelines.launch.activeTitle' : 'pipelines.launch.title')
  return (
    <section
      ref={box}
      role="group"
      tabIndex={-1}
      aria-label={title}
      className="grid gap-4 outline-none rounded-lg border border-line-strong bg-surface p-4"
    >
      <div className="flex items-start gap-2">
        <div className="min-w-0 flex-1">
          {preview && <p className="truncate text-xs text-muted">{preview.pipeline.name}</p>}
          <h3 className="text-md font-semibold">{title}</h3>
        </div>
        <IconButton size="sm" icon={<X />} label={t('common.close')} onClick={close} />
      </div>
      {launch.isLoading && <PaneLoading rows={2} label={t('pipelines.launch.loading')} />}
      {launch.hasNone && (
        <Callout>
          <p className="font-semibold">{t('pipelines.launch.noWorkflow')}</p>
          <p>{t('pipelines.launch.noWorkflowHelp')}</p>
        </Callout>
      )}
      {!preview && launch.error && <RetryCallout onRetry={launch.retry}>{launch.error}</RetryCallout>}
      {preview && (shown ? <WorkflowRun launch={launch} /> : <LaunchForm launch={launch} />)}
    </section>
  )
}
