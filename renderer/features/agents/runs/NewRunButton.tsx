import { Play } from 'lucide-react'
import { useState } from 'react'
import type { Agent } from '../../../api/agents.ts'
import { launchAgentRun, type AgentRun } from '../../../api/missions.ts'
import { useNotifications } from '../../../contexts/notifications.tsx'
import { safeErrorMessage } from '../../../core/errors.ts'
import { useText } from '../../../core/i18n.ts'
import { Button } from '../../../ui/Button.tsx'
import { TextField } from '../../../ui/fields/TextField.tsx'
import { Modal } from '../../../ui/Modal.tsx'
import { Spinner } from '../../../ui/Spinner.tsx'
import { Textarea } from '../../../ui/Textarea.tsx'
import { useSessionDraft } from '../../../ui/useSessionDraft.ts'
import { readStepBudget } from './run-rows.ts'

interface Props {
  orgSlug: string
  wsSlug: string
  agent: Agent
  onLaunched(run: AgentRun): void
}

/** Starts a cloud agent on an objective. For those who have `ai.configure`. */
export function NewRunButton({ orgSlug, wsSlug, agent, onLaunched }: Props) {
  const t = useText()
  const { addNotification } = useNotifications()
  const [isOpen, setOpen] = useState(false)
  const [isRunning, setRunning] = useState(false)
  const [objective, setObjective] = useSessionDraft(`agent-run.${orgSlug}/${wsSlug}/${agent.id}`)
  const [steps, setSteps] = useState('20')

  const launch = async () => {
    setRunning(true)
    try {
      const order = { agentUserId: agent.userId, objective: objective.trim(), maxSteps: readStepBudget(steps) }
      onLaunched(await launchAgentRun(orgSlug, wsSlug, order))
      setObjective('')
      setOpen(false)
      addNotification({ type: 'success', message: t('agent.notification.runCompleted') })
    } catch (failure) {
      addNotification({ type: 'error', message: safeErrorMessage(failure, t('agent.error.launchFailed')) })
    }
    setRunning(false)
  }
  const close = () => {
    if (!isRunning) setOpen(false)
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
            <Button variant="ghost" disabled={isRunning} onClick={close}>
              {t('agent.action.cancel')}
            </Button>
            <Button disabled={isRunning || !objective.trim()} aria-busy={isRunning} onClick={() => void launch()}>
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
            disabled={isRunning}
            value={objective}
            onChange={({ target }) => setObjective(target.value)}
          />
          <TextField
            label={t('agent.field.maxSteps')}
            maxLength={4}
            disabled={isRunning}
            value={steps}
            onChange={setSteps}
            clean={(typed) => String(readStepBudget(typed))}
          />
        </div>
      </Modal>
    </>
  )
}
