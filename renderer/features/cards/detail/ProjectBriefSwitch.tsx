/*
 * Shows a switch that stores, in the card's own context settings, whether its agents may read the
 * project brief. The position is read from the card on each render and not kept here, so a failed
 * save leaves the old position standing. The explanation differs when no agent is assigned, but
 * the switch can be used then too.
 */
import { useState } from 'react'
import { isProjectBriefReadAllowed, READ_PROJECT_BRIEF_SETTING } from '../../../api/cards.ts'
import { useText } from '../../../core/i18n.ts'
import { Toggle } from '../../../ui/Toggle.tsx'
import { useCardDetail } from '../data/card-context.ts'

/** Whether the agents of a card may read what its project is about. */
export function ProjectBriefSwitch() {
  const t = useText()
  const { card, can, save } = useCardDetail()
  const [isSaving, setSaving] = useState(false)
  const isOn = isProjectBriefReadAllowed(card.agentContextSettings)
  // While a mission waits or runs, the setting can't be changed.
  const isBusy = card.activeMissionStatus === 'queued' || card.activeMissionStatus === 'running'
  const hasAgent = card.assignees.some(({ isAgent }) => isAgent)
  const change = async (next: boolean) => {
    setSaving(true)
    // The other context settings are copied along, because the whole object is sent and they would
    // be missing from it otherwise.
    const agentContextSettings = { ...card.agentContextSettings, [READ_PROJECT_BRIEF_SETTING]: next }
    // The rejection is swallowed so that the next line runs; without that the switch would stay
    // disabled after a failed save.
    await save({ agentContextSettings }, 'card.agentContext.updateFailed').catch(() => {})
    setSaving(false)
  }
  return (
    <section className="border-t border-line pt-4">
      <p className="text-2xs font-semibold text-faint">{t('card.properties.title')}</p>
      <h3 className="font-semibold">{t('card.agentContext.panelTitle')}</h3>
      <div className="mt-2 flex items-start gap-4">
        <div className="min-w-0 flex-1">
          <p className="font-medium">{t('card.agentContext.projectBriefTitle')}</p>
          <p className="text-xs leading-4.5 text-muted">
            {t(
              hasAgent
                ? 'card.agentContext.projectBriefDescription'
                : 'card.agentContext.projectBriefNoAgentDescription',
            )}
          </p>
        </div>
        <Toggle
          checked={isOn}
          disabled={!can.edit || isSaving || isBusy}
          label={t(isOn ? 'card.agentContext.briefEnabled' : 'card.agentContext.briefDisabled')}
          // The same when it is on: "Keep it from agents, on" would say the opposite.
          ariaLabel={t('card.agentContext.enableProjectBrief')}
          onChange={(next) => void change(next)}
        />
      </div>
    </section>
  )
}
