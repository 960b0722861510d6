import { useState } from 'react'
import { usePlatform } from '../../../contexts/platform.tsx'
import { useText } from '../../../core/i18n.ts'
import { Button } from '../../../ui/Button.tsx'
import { Callout } from '../../../ui/layout/Callout.tsx'
import { Spinner } from '../../../ui/Spinner.tsx'
import { runnerPanelErrorMessage } from '../rules/texts.ts'

/** No computer takes an agent's missions. `onStarted` reads the computers again; without it this one is not meant. */
export default function MissionsOffNotice({ onStarted }: { onStarted?: (() => unknown) | undefined }) {
  const t = useText()
  const desktop = usePlatform()?.desktop
  const [state, setState] = useState<{ isBusy?: true; error?: string }>({})
  const start = async () => {
    setState({ isBusy: true })
    try {
      await desktop?.localExecution.start()
      await onStarted?.()
      setState({})
    } catch (error) {
      setState({ error: runnerPanelErrorMessage(error) })
    }
  }
  return (
    <Callout
      tone={state.error ? 'error' : 'warning'}
      role="status"
      action={
        desktop &&
        onStarted && (
          <Button variant="secondary" size="sm" disabled={state.isBusy} onClick={() => void start()}>
            {state.isBusy && <Spinner />}
            {t('desktop.localRunners.execution.enable')}
          </Button>
        )
      }
    >
      {state.error ?? t('desktop.localRunners.missionsOff')}
    </Callout>
  )
}
