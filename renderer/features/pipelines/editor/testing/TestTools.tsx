import { FlaskConical, History } from 'lucide-react'
import { useText } from '../../../../core/i18n.ts'
import { useStore } from '../../../../core/store.ts'
import { Button } from '../../../../ui/Button.tsx'
import { IconButton } from '../../../../ui/IconButton.tsx'
import { Spinner } from '../../../../ui/Spinner.tsx'
import { Tooltip } from '../../../../ui/Tooltip.tsx'
import type { TestRun } from '../../test-run/controller.ts'

interface Props {
  testRun: TestRun
  /** It was published once: before that there is nothing that the cloud could run. */
  isKnown: boolean
  /** Something keeps it from running; the alerts say what. */
  isBlocked: boolean
}

/** Tries the workflow as it stands here. */
export function TestTools({ testRun, isKnown, isBlocked }: Props) {
  const t = useText()
  const { state, hasPersistedRun } = useStore(testRun)
  const isRunning = state.phase === 'running'
  return (
    <>
      <Tooltip text={t(isKnown ? 'pipelines.testRun.tooltip' : 'pipelines.testRun.unsavedTooltip')}>
        <Button
          variant="secondary"
          aria-busy={isRunning}
          disabled={!isKnown || isBlocked || isRunning}
          onClick={testRun.openPresetSelector}
        >
          {isRunning ? <Spinner size={14} /> : <FlaskConical size={14} aria-hidden />}
          {t('pipelines.testRun.button')}
        </Button>
      </Tooltip>
      {hasPersistedRun && state.phase === 'idle' && (
        <IconButton
          icon={<History />}
          label={t('pipelines.testRun.loadLastRun')}
          onClick={() => void testRun.loadLastRun()}
        />
      )}
    </>
  )
}
