import {
  Check,
  CircleX,
  Clock,
  LoaderCircle,
  PanelBottom,
  PanelRight,
  RotateCcw,
  Square,
  Unplug,
  X,
  type LucideIcon,
} from 'lucide-react'
import { useText } from '../../../core/i18n.ts'
import type { TextKey } from '../../../core/texts.ts'
import { Badge, type BadgeVariant } from '../../../ui/Badge.tsx'
import { Button } from '../../../ui/Button.tsx'
import { formatNumber } from '../../../ui/format/number-format.ts'
import { IconButton } from '../../../ui/IconButton.tsx'
import { Tooltip } from '../../../ui/Tooltip.tsx'
import { formatCost } from '../runs/formats.ts'
import { RunTime } from '../runs/RunTime.tsx'
import type { PipelineTestPhase, PipelineTestState } from '../test-run/state.ts'
import type { PanelPosition } from './PanelDock.tsx'

const PILLS: Partial<Record<PipelineTestPhase, [BadgeVariant, LucideIcon, TextKey]>> = {
  running: ['accent', LoaderCircle, 'pipelines.testRun.statusRunning'],
  completed: ['success', Check, 'pipelines.testRun.statusCompleted'],
  failed: ['error', CircleX, 'pipelines.testRun.statusFailed'],
  waiting_input: ['warning', Clock, 'pipelines.testRun.waitingInput'],
  cancelled: ['warning', Square, 'pipelines.testRun.statusCancelled'],
}

const LOST = ['warning', Unplug, 'pipelines.testRun.statusConnectionLost'] as const
const AT_GATE = ['warning', Clock, 'pipelines.runPage.waitingApproval'] as const

function TestPhasePill({ phase, connectionLost, openGates }: PipelineTestState) {
  const t = useText()
  const still = phase === 'running' && (connectionLost ? LOST : openGates?.length ? AT_GATE : undefined)
  const pill = still || PILLS[phase]
  if (!pill) return null
  const [variant, Icon, label] = pill
  return (
    <Badge variant={variant}>
      <Icon aria-hidden className={phase === 'running' && !still ? 'animate-spin motion-reduce:animate-none' : ''} />
      {t(label)}
    </Badge>
  )
}

function Tokens({ total, showsCost }: { total: PipelineTestState['tokenUsage']['total']; showsCost: boolean }) {
  const t = useText()
  const { promptTokens, completionTokens, totalTokens, cost } = total
  if (totalTokens <= 0) return null
  const parts = [
    t('pipelines.testRun.labelled', {
      label: t('pipelines.testRun.promptTokens'),
      value: formatNumber(promptTokens),
    }),
    t('pipelines.testRun.labelled', {
      label: t('pipelines.testRun.completionTokens'),
      value: formatNumber(completionTokens),
    }),
  ]
  return (
    <Tooltip text={parts.join(' · ')}>
      <span className="flex gap-3 whitespace-nowrap">
        <span>{t('pipelines.testRun.tokens', { count: totalTokens, tokens: formatNumber(totalTokens) })}</span>
        {showsCost && cost > 0 && <span>{formatCost(cost)}</span>}
      </span>
    </Tooltip>
  )
}

interface Props {
  state: PipelineTestState
  doneSteps: number
  stepCount: number
  isDryRun: boolean
  showAiCosts: boolean
  panelPosition: PanelPosition
  /** Left out where the run can't be stopped. */
  onCancel: (() => void) | undefined
  onRerun: (() => void) | undefined
  onChangePosition: ((position: PanelPosition) => void) | undefined
  onClose: (() => void) | undefined
}

/** How a run stands in one line, and what can be done with it. */
export function PanelHeader({ state, doneSteps, stepCount, isDryRun, showAiCosts, panelPosition, ...acts }: Props) {
  const t = useText()
  const { onCancel, onRerun, onChangePosition, onClose } = acts
  const isRunning = state.phase === 'running'
  const again = t(isDryRun ? 'pipelines.testRun.rerunDry' : 'pipelines.testRun.rerunLive')
  const other = panelPosition === 'bottom' ? 'right' : 'bottom'
  return (
    <header className="flex min-h-11 shrink-0 flex-wrap items-center gap-x-3 gap-y-1 px-4 py-1.5 text-xs text-muted tabular-nums">
      <TestPhasePill {...state} />
      <span>
        {doneSteps}/{stepCount}
      </span>
      <RunTime startedAt={state.startedAt} duration={state.duration} />
      <Tokens total={state.tokenUsage.total} showsCost={showAiCosts} />
      <span role="status">
        {state.pendingApprovals.length > 0 && (
          <Badge variant="warning">
            {t('pipelines.testRun.approvalPendingCount', { count: state.pendingApprovals.length })}
          </Badge>
        )}
      </span>
      <div className="ml-auto flex items-center gap-1">
        {isRunning && onCancel && (
          <Button
            variant="ghost"
            size="sm"
            data-testid="pipeline-test-stop"
            aria-label={t('pipelines.testRun.cancel')}
            onClick={onCancel}
          >
            <Square size={12} aria-hidden className="text-error" />
            {t('pipelines.testRun.stop')}
          </Button>
        )}
        {!isRunning && onRerun && (
          <Button variant="secondary" size="sm" className={isDryRun ? '' : 'text-warning!'} onClick={onRerun}>
            <RotateCcw size={12} aria-hidden />
            {again}
          </Button>
        )}
        {onChangePosition && (
          <IconButton
            size="sm"
            icon={other === 'right' ? <PanelRight /> : <PanelBottom />}
            label={t(other === 'right' ? 'pipelines.testRun.panelRight' : 'pipelines.testRun.panelBottom')}
            onClick={() => onChangePosition(other)}
          />
        )}
        {onClose && <IconButton size="sm" icon={<X />} label={t('common.close')} onClick={onClose} />}
      </div>
    </header>
  )
}
