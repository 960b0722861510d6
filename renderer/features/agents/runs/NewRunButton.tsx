/*
 * Takes an objective and a step budget in a dialog, hands them to `onLaunch` and waits, though the
 * dialog may be closed before the run ends. `awaited` ties the dialog to one launch: closing
 * clears it, and a result that arrives later finds another value there and leaves the dialog
 * alone. Notifications are sent whether or not the dialog still waits.
 */
import { Play } from 'lucide-react'
import { useRef, useState } from 'react'
import type { Agent } from '../../../api/agents.ts'
import { useNotifications } from '../../../contexts/notifications.tsx'
import { safeErrorMessage } from '../../../core/errors.ts'
import { useText } from '../../../core/i18n.ts'
import { Button } from '../../../ui/Button.tsx'
import { TextField } from '../../../ui/fields/TextField.tsx'
import { Modal } from '../../../ui/Modal.tsx'
import { Spinner } from '../../../ui/Spinner.tsx'
import { Textarea } from '../../../ui/Textarea.tsx'
import { useSessionDraft } from '../../../ui/forms/useSessionDraft.ts'
import type { RunOrder } from './agent-runs.ts'
import { readStepBudget } from './run-rows.ts'

interface Props {
  orgSlug: string
  wsSlug: string
  agent: Agent
  /** Settles when the run has stopped, or was lost sight of: then it answers false. */
  onLaunch(order: RunOrder): Promise<boolean>
}

/** Starts a cloud agent on an objective. For those who have `ai.configure`. */
export function NewRunButton({ orgSlug, wsSlug, agent, onLaunch }: Props) {
  const t = useText()
  const { addNotification } = useNotifications()
  const [isOpen, setOpen] = useState(false)
  const [isRunning, setRunning] = useState(false)
  // The key names organisation, workspace and agent, so words written for one agent do not turn up
  // in the dialog of another.
  const [objective, setObjective, objectiveTaken] = useSessionDraft(`agent-run.${orgSlug}/${wsSlug}/${agent.id}`)
  // Kept as text so that the field can be empty while somebody types. `readStepBudget` makes the
  // number: '' gives 20 and '75' gives 50.
  const [steps, setSteps] = useState('20')

  /** The run that the open dialog waits for. */
  const awaited = useRef<symbol>(null)

  const close = () => {
    // A run that was started goes on, and its words stand in the list.
    if (awaited.current) objectiveTaken(objective)
    // Has to follow the check above, which reads it. Once it is null a new run can be launched
    // while the earlier one goes on.
    awaited.current = null
    setRunning(false)
    setOpen(false)
  }
  const launch = async () => {
    // The button is marked busy but not disabled. A ref changes at once, whereas `isRunning` would
    // still be false for a second press before the next render.
    if (awaited.current) return
    const mine = Symbol('run')
    awaited.current = mine
    setRunning(true)
    try {
      const isOver = await onLaunch({ objective: objective.trim(), maxSteps: readStepBudget(steps) })
      // If run A was left and run B launched since, A finds B's symbol here and must not close B's
      // dialog.
      if (awaited.current === mine) close()
      // False means that the run goes on and only its answer was lost, so nothing is announced as
      // completed.
      if (isOver) addNotification({ type: 'success', message: t('agent.notification.runCompleted') })
    } catch (failure) {
      addNotification({ type: 'error', message: safeErrorMessage(failure, t('agent.error.launchFailed')) })
      // Past this point the dialog still belongs to the failed launch. It stays open with its
      // objective, ready for another try, which is why `close` is not used.
      if (awaited.current !== mine) return
      awaited.current = null
      setRunning(false)
    }
  }
  return (
    <>
      <Button variant="secondary" disabled={agent.status !== 'active'} onClick={() => setOpen(true)}>
        <Play size={14} aria-hidden />
        {t('agent.action.newRun')}
      </Button>
      <Modal
        isOpen={isOpen}
        onClose={close}
        title={t('agent.modal.newRunTitle')}
        size="sm"
        footer={
          <div className="flex justify-end gap-2">
            <Button variant="ghost" onClick={close}>
              {t(isRunning ? 'common.close' : 'agent.action.cancel')}
            </Button>
            <Button disabled={!objective.trim()} aria-busy={isRunning} onClick={() => void launch()}>
              {isRunning && <Spinner />}
              {t(isRunning ? 'agents.run.status.running' : 'agent.action.launchRun')}
            </Button>
          </div>
        }
      >
        <div className="grid gap-3">
          <Textarea
            id="agent-run-objective"
            label={t('agent.field.objective')}
            placeholder={t('agent.placeholder.objective')}
            rows={3}
            // The dialog was opened to write this.
            autoFocus
            readOnly={isRunning}
            value={objective}
            onChange={({ target }) => setObjective(target.value)}
          />
          <TextField
            label={t('agent.field.maxSteps')}
            maxLength={4}
            readOnly={isRunning}
            value={steps}
            onChange={setSteps}
            clean={(typed) => String(readStepBudget(typed))}
          />
          {isRunning && (
            <p role="status" className="text-xs leading-4.5 text-muted">
              {t('agents.run.goesOn')}
            </p>
          )}
        </div>
      </Modal>
    </>
  )
}
