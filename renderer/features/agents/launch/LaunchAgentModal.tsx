/*
 * A dialog that collects an agent and an objective and hands them to the caller's launch function.
 * Only active agents can be chosen. The launch is run through a submission helper that supplies
 * the busy state, and the dialog closes itself only after a success.
 */
import { Rocket } from 'lucide-react'
import { useState } from 'react'
import type { PilotageAgent } from '../../../api/pilotage-records.ts'
import { useText } from '../../../core/i18n.ts'
import { phrase } from '../../../core/names.ts'
import { Button } from '../../../ui/Button.tsx'
import { useSubmission } from '../../../ui/forms/useSubmission.ts'
import { Input } from '../../../ui/Input.tsx'
import { Modal } from '../../../ui/Modal.tsx'
import { SelectField } from '../../../ui/select/SelectField.tsx'
import { Spinner } from '../../../ui/Spinner.tsx'

export interface LaunchAgentModalProps {
  open: boolean
  onClose(): void
  /**
   * Callers may pass agents of any status, since the choice is narrowed here. The listed fields
   * are all that the dialog reads.
   */
  agents: readonly Pick<PilotageAgent, 'agentId' | 'name' | 'autonomyMode' | 'status' | 'stats'>[]
  /** What the objective begins with. */
  missionObjective: string
  /** Settles with the launch. Whoever gives it says what went wrong; the dialog then stays as it is. */
  onLaunch(agentId: string, objective: string): Promise<unknown>
}

/** Asks which agent shall work on a mission of the cockpit, and what for. */
export default function LaunchAgentModal({ open, onClose, agents, missionObjective, onLaunch }: LaunchAgentModalProps) {
  const t = useText()
  // Empty means that no agent is chosen yet, which keeps the launch button disabled.
  const [agentId, setAgentId] = useState('')
  // Only the starting value: a mission objective that changes while this stays mounted does not
  // overwrite what was typed.
  const [objective, setObjective] = useState(missionObjective)
  const offered = agents.filter(({ status }) => status === 'active')
  const { isBusy, submit } = useSubmission(open, 'common.error', undefined, { announces: true })
  // A rejected launch is turned into false, so the helper gets a result instead of an error and
  // the failure is not reported twice. On false the dialog stays open with agent and objective
  // kept for another try. The objective is sent as typed, even when empty.
  const launch = async () => {
    // Whoever launches has told of a failure.
    const work = () =>
      onLaunch(agentId, objective).then(
        () => true,
        () => false,
      )
    if (agentId) await submit(work, (isLaunched) => isLaunched && onClose())
  }
  // During a launch the left button reads close instead of cancel, because it only closes the
  // dialog and does not stop the request.
  return (
    <Modal
      isOpen={open}
      onClose={onClose}
      title={t('cockpit.launchAgent.title')}
      footer={
        <div className="flex justify-end gap-2">
          <Button variant="ghost" onClick={onClose}>
            {t(isBusy ? 'common.close' : 'common.cancel')}
          </Button>
          <Button disabled={!agentId} aria-busy={isBusy} onClick={() => void launch()}>
            {isBusy ? <Spinner /> : <Rocket size={14} aria-hidden />}
            {t('cockpit.launchAgent.launch')}
          </Button>
        </div>
      }
    >
      <div className="grid gap-3">
        <div className="grid gap-1.5">
          <SelectField
            label={t('cockpit.launchAgent.selectAgent')}
            value={agentId}
            options={offered.map((agent) => ({
              value: agent.agentId,
              label: phrase(
                agent.name,
                ' — ',
                t(`agent.autonomy.${agent.autonomyMode}`),
                ' (',
                agent.stats.reliabilityScore,
                '%)',
              ),
            }))}
            onChange={setAgentId}
          />
          {offered.length === 0 && <p className="text-xs text-muted">{t('cockpit.launchAgent.noAgents')}</p>}
        </div>
        <Input
          label={t('cockpit.launchAgent.objective')}
          value={objective}
          onChange={({ target }) => setObjective(target.value)}
        />
      </div>
    </Modal>
  )
}
