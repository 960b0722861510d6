import { Rocket } from 'lucide-react'
import { useRef, useState } from 'react'
import type { PilotageAgent } from '../../../api/pilotage.ts'
import { useText } from '../../../core/i18n.ts'
import { warnOnFailure } from '../../../core/warnings.ts'
import { Button } from '../../../ui/Button.tsx'
import { Input } from '../../../ui/Input.tsx'
import { Modal } from '../../../ui/Modal.tsx'
import { SelectField } from '../../../ui/select/SelectField.tsx'
import { Spinner } from '../../../ui/Spinner.tsx'

export interface LaunchAgentModalProps {
  open: boolean
  onClose(): void
  agents: readonly Pick<PilotageAgent, 'agentId' | 'name' | 'autonomyMode' | 'status' | 'stats'>[]
  /** What the objective begins with. */
  missionObjective: string
  /** Settles with the launch. Whoever gives it says what went wrong; the dialog then stays as it is. */
  onLaunch(agentId: string, objective: string): Promise<unknown>
}

/** Asks which agent shall work on a mission of the cockpit, and what for. */
export default function LaunchAgentModal({ open, onClose, agents, missionObjective, onLaunch }: LaunchAgentModalProps) {
  const t = useText()
  const [agentId, setAgentId] = useState('')
  const [objective, setObjective] = useState(missionObjective)
  const [isLaunching, setLaunching] = useState(false)
  const isSending = useRef(false)
  const offered = agents.filter(({ status }) => status === 'active')
  const launch = async () => {
    if (!agentId || isSending.current) return
    isSending.current = true
    setLaunching(true)
    try {
      await onLaunch(agentId, objective)
      onClose()
    } catch (failure) {
      warnOnFailure('launching an agent')(failure)
    }
    isSending.current = false
    setLaunching(false)
  }
  return (
    <Modal
      isOpen={open}
      onClose={onClose}
      title={t('cockpit.launchAgent.title')}
      footer={
        <div className="flex justify-end gap-2">
          <Button variant="ghost" onClick={onClose}>
            {t('common.cancel')}
          </Button>
          <Button disabled={!agentId || isLaunching} aria-busy={isLaunching} onClick={() => void launch()}>
            {isLaunching ? <Spinner /> : <Rocket size={14} aria-hidden />}
            {t('cockpit.launchAgent.launch')}
          </Button>
        </div>
      }
    >
      <div className="grid grid-cols-1 gap-3">
        <div className="grid grid-cols-1 gap-1.5">
          <SelectField
            label={t('cockpit.launchAgent.selectAgent')}
            value={agentId}
            options={offered.map((agent) => ({
              value: agent.agentId,
              label: `${agent.name} — ${t(`agent.autonomy.${agent.autonomyMode}`)} (${agent.stats.reliabilityScore}%)`,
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
