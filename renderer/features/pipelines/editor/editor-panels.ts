import { useUrlPanelStack } from '../../../contexts/url-state.ts'
import type { PanelStackEntry } from '../../../core/panel-stack.ts'
import type { Translate } from '../../../core/i18n.ts'
import { stepKindStyle } from '../catalogue/kinds.ts'
import { stepPanelTitle } from '../catalogue/step-texts.ts'
import { nodeIdOf } from '../model/edge-ids.ts'
import { START_STEP_INDEX, type Steps } from '../model/links.ts'
import { CHANNEL_PANELS, channelPanelStepIndex } from '../panels/channels/channels.ts'

const START = nodeIdOf(START_STEP_INDEX)

/** The panel of a node of the canvas. */
export const entryOf = (nodeId: string): PanelStackEntry => ({
  type: nodeId === START ? 'pipeline_start' : 'pipeline_step',
  id: nodeId,
})

/** The node whose panel it is, or a panel of its settings. */
export function panelEntryStepId(entry: PanelStackEntry): string | undefined {
  const index = channelPanelStepIndex(entry)
  return index === undefined ? entry.id : nodeIdOf(index)
}

const channelOf = (entry: PanelStackEntry) => Object.values(CHANNEL_PANELS).find(({ type }) => type === entry.type)

export function panelTitle(
  entry: PanelStackEntry,
  steps: Steps,
  displayNumbers: ReadonlyMap<number, number>,
  t: Translate,
): string {
  const channel = channelOf(entry)
  if (channel) return t(channel.title)
  if (entry.type === 'pipeline_start') return t('pipelines.start.panelTitle')
  const index = Number(entry.id)
  return steps[index] ? stepPanelTitle(steps[index], displayNumbers.get(index), t) : (entry.title ?? '')
}

/** The editor's panels live in the address. It names them alone: their colours come back from what they show. */
export const useEditorPanelStack = (steps: Steps) =>
  useUrlPanelStack('editorPanels', {
    resolveEntry({ type, id }) {
      const entry = { type: type === 'step' ? 'pipeline_step' : type, id }
      const channel = channelOf(entry)
      if (channel) return { ...entry, accent: channel.accent }
      if (type === 'pipeline_start') return { ...entry, accent: '#22c55e', noPadding: true }
      const step = steps[Number(id)]
      // A step that has gone has no panel.
      return step && { ...entry, accent: stepKindStyle(step.type).color, noPadding: true }
    },
  })
