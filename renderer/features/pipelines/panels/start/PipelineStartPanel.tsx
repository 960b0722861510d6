/*
 * Shows the start of a workflow as three tabs: shared instructions, inputs and validation. The
 * problems are worked out from the host's start config and steps on each render, so the icon and
 * count on the validation tab and the list inside it come from the same array. The current tab is
 * local state, and the instructions and inputs tabs each get a callback that switches to the
 * other.
 */
import { CircleCheck, MessageSquareText, OctagonAlert, TextCursorInput } from 'lucide-react'
import { useState } from 'react'
import { useText } from '../../../../core/i18n.ts'
import { Callout } from '../../../../ui/layout/Callout.tsx'
import { SectionHeading } from '../../../../ui/layout/SectionHeading.tsx'
import { TabPanel } from '../../../../ui/layout/TabList.tsx'
import { Tabs } from '../../../../ui/layout/Tabs.tsx'
import type { PanelHost } from '../host.ts'
import { InputsTab } from './InputsTab.tsx'
import { InstructionsTab } from './InstructionsTab.tsx'
import { instructionsProblem, startProblems } from './start-edits.ts'

/**
 * Tabs takes this as panelId and TabPanel as id, so both have to get the same value for the tab
 * list to point at its panel.
 */
const ID = 'pipeline-start'

/**
 * An empty list gives the success callout, any other list the alert with its messages; the two are
 * never shown together.
 */
function Validation({ problems }: { problems: readonly string[] }) {
  const t = useText()
  return (
    <section className="grid gap-2">
      <SectionHeading level={3} title={t('pipelines.start.validation')} />
      {problems.length === 0 && <Callout tone="success">{t('pipelines.start.valid')}</Callout>}
      {problems.length > 0 && (
        <>
          <p className="-mt-1.5 text-xs leading-4 text-muted">{t('pipelines.start.validationBlocked')}</p>
          <ul role="alert" className="grid gap-2">
            {problems.map((problem, at) => (
              // oxlint-disable-next-line react/no-array-index-key -- two can say the same
              <li key={at}>
                <Callout tone="error">{problem}</Callout>
              </li>
            ))}
          </ul>
        </>
      )}
    </section>
  )
}

/** What the workflow asks for at its start, and what all of its agents are told. */
export function PipelineStartPanel({ host }: { host: PanelHost }) {
  const { startConfig, steps } = host
  const t = useText()
  // The scrolling div is keyed by this value, so a switch mounts a new one and the next tab starts
  // at its top.
  const [tab, setTab] = useState<'instructions' | 'inputs' | 'validation'>('inputs')
  // Includes the problem with the instructions, so a text that is too long marks both the
  // instructions tab and the validation tab.
  const problems = startProblems(startConfig, steps, t)
  const alert = <OctagonAlert aria-hidden className="text-error" />
  // Spread into a tab, so that a zero leaves the property out: 0 gives {} and 3 gives { count: 3
  // }.
  const countOf = (count: number) => (count ? { count } : {})
  return (
    <div className="flex h-full flex-col">
      <Tabs
        label={t('pipelines.start.panelTitle')}
        panelId={ID}
        className="px-5"
        current={tab}
        onChange={setTab}
        tabs={[
          {
            id: 'instructions',
            label: t('pipelines.start.instructionsTab'),
            icon: instructionsProblem(startConfig, t) ? alert : <MessageSquareText aria-hidden />,
          },
          {
            id: 'inputs',
            label: t('pipelines.start.inputsTab'),
            icon: <TextCursorInput aria-hidden />,
            ...countOf(startConfig.inputs.length),
          },
          {
            id: 'validation',
            label: t('pipelines.start.validation'),
            icon: problems.length ? alert : <CircleCheck aria-hidden />,
            ...countOf(problems.length),
          },
        ]}
      />
      <div key={tab} className="relative min-h-0 flex-1 overflow-y-auto overscroll-contain">
        <TabPanel id={ID} current={tab} className="grid content-start gap-4 p-5">
          {tab === 'instructions' && <InstructionsTab host={host} onShowInputs={() => setTab('inputs')} />}
          {tab === 'inputs' && <InputsTab host={host} onShowInstructions={() => setTab('instructions')} />}
          {tab === 'validation' && <Validation problems={problems} />}
        </TabPanel>
      </div>
    </div>
  )
}
