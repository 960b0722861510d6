/*
 * Shows the tabbed panel for one step, found by its index in the host's list. The outer component
 * looks the step up and builds one update function, which the tabs pass down to the settings form,
 * the variables, the flow and the advanced controls. Each edit therefore takes the same way:
 * changed fields go to changeStep, and the result goes to the host. Only the open tab is local
 * state.
 */
import { useState } from 'react'
import type { PipelineStep } from '../../../api/pipeline-steps.ts'
import { useText } from '../../../core/i18n.ts'
import { TabPanel } from '../../../ui/layout/TabList.tsx'
import { Tabs } from '../../../ui/layout/Tabs.tsx'
import { useCanEdit } from '../fields/reading.tsx'
import { changeStep } from '../model/edits.ts'
import { countStepVariables } from '../variables/references.ts'
import type { PanelHost } from './host.ts'
import { ActionStepForm } from './settings/ActionStepForm.tsx'
import { AgentSettings } from './settings/AgentSettings.tsx'
import { ApprovalSettings } from './settings/ApprovalSettings.tsx'
import { ConditionStepSettings } from './settings/ConditionStepSettings.tsx'
import { LoopSettings } from './settings/LoopSettings.tsx'
import { NotificationStepSettings } from './settings/NotificationStepSettings.tsx'
import type { SettingsProps } from './settings/props.ts'
import { StepAdvancedTab } from './StepAdvancedTab.tsx'
import { connectionsOf, StepFlowTab } from './StepFlowTab.tsx'
import { StepVariablesTab } from './variables/StepVariablesTab.tsx'

type Props = SettingsProps<PipelineStep>

/**
 * The switch narrows step and update to the kind at hand, which is why both are passed explicitly
 * after the shared props. A new kind of step needs a case here, or it shows the unknown-step text.
 */
function StepSettings({ step, update, ...props }: Props) {
  const t = useText()
  switch (step.type) {
    case 'agent_execution':
      return <AgentSettings {...props} step={step} update={update} />
    case 'approval_gate':
      return <ApprovalSettings {...props} step={step} update={update} />
    case 'condition':
      return <ConditionStepSettings {...props} step={step} update={update} />
    case 'notification':
      return <NotificationStepSettings {...props} step={step} update={update} />
    case 'action':
      return <ActionStepForm {...props} step={step} update={update} />
    case 'loop':
      return <LoopSettings {...props} step={step} update={update} />
    default:
      // Only a newer cloud knows this kind.
      return <p className="text-muted">{t('pipelines.editor.unknownStep')}</p>
  }
}

type TabId = 'principal' | 'variables' | 'flow' | 'advanced'

function StepTabs(props: Props) {
  const { step, index, host, update } = props
  const t = useText()
  const canEdit = useCanEdit()
  const [tab, setTab] = useState<TabId>('principal')
  // The badge on the variables tab adds reads and writes: two read and one written give 3.
  const { variableReadCount, variableWriteCount } = countStepVariables(step)
  // Targets without a step in the list are left out, so the flow badge doesn't count them.
  const { predecessors, targets } = connectionsOf(host.steps, index)
  const panelId = `pipeline-step-${index}`
  // Zero gives an empty object, so the tab gets no count at all instead of a 0.
  const countOf = (count: number) => (count ? { count } : {})
  // The advanced tab holds the definition of done for agent steps and the delete button for
  // editors. A reader on another kind of step would find it empty, so it is left out.
  const hasAdvanced = canEdit || step.type === 'agent_execution'
  return (
    <div className="flex h-full flex-col">
      <Tabs
        label={t('pipelines.editor.stepSettings')}
        panelId={panelId}
        className="px-5"
        current={tab}
        onChange={setTab}
        tabs={[
          { id: 'principal', label: t('pipelines.panelTabs.principal') },
          {
            id: 'variables',
            label: t('pipelines.panelTabs.variables'),
            ...countOf(variableReadCount + variableWriteCount),
          },
          { id: 'flow', label: t('pipelines.panelTabs.flow'), ...countOf(predecessors.length + targets.length) },
          ...(hasAdvanced ? [{ id: 'advanced', label: t('pipelines.panelTabs.advanced') } as const] : []),
        ]}
      />
      <div key={tab} className="relative min-h-0 flex-1 overflow-y-auto overscroll-contain">
        <TabPanel id={panelId} current={tab} className="grid content-start gap-4 p-5">
          {tab === 'principal' && <StepSettings {...props} />}
          {tab === 'variables' && (
            <StepVariablesTab
              step={step}
              steps={host.steps}
              onUpdateAgentVariables={(outputVariables) => {
                // Only agent steps carry outputVariables; the check also narrows the type for
                // update.
                if (step.type === 'agent_execution') update({ outputVariables })
              }}
            />
          )}
          {tab === 'flow' && <StepFlowTab {...props} />}
          {tab === 'advanced' && <StepAdvancedTab {...props} />}
        </TabPanel>
      </div>
    </div>
  )
}

/** Sets up the step at a place. After a deletion it shows the one that moved there. */
export function PipelineStepPanel({ index, host }: { index: number; host: PanelHost }) {
  // The index may point past the end of the list, for example after the last step is deleted while
  // its panel is open.
  const step = host.steps[index]
  if (!step) return null
  // The change is worked out from the newest list and not from the steps of this render, which may
  // be stale. The second argument names the place and the fields: { dod } on step 2 gives "2 dod".
  const update = (fields: Partial<PipelineStep>) =>
    host.onChange((newest) => changeStep(newest, index, fields), `${index} ${Object.keys(fields).join()}`)
  // A change of index or kind remounts the tabs, so they start again on the principal tab.
  return <StepTabs key={`${index} ${step.type}`} step={step} index={index} host={host} update={update} />
}
