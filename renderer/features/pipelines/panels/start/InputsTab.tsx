/*
 * Lists the questions a workflow asks at its start and lets editors add, change, reorder and
 * delete them. The questions belong to the host's start config, and changes to them go through
 * `edit`, which passes the host a function of the newest config. Local state holds ids alone:
 * which card is open, new, being dragged or refused deletion. A question that is still referred to
 * isn't deleted; its card opens and leads to the place that uses it.
 */
import { Bot, TextCursorInput } from 'lucide-react'
import { useState } from 'react'
import type { PipelineStartConfig, WorkflowInput } from '../../../../api/pipeline-steps.ts'
import { useText } from '../../../../core/i18n.ts'
import { Button } from '../../../../ui/Button.tsx'
import { SectionHeading } from '../../../../ui/layout/SectionHeading.tsx'
import { useCanEdit } from '../../fields/reading.tsx'
import { createWorkflowInput } from '../../variables/start-config.ts'
import type { PanelHost } from '../host.ts'
import { inputProblems, moveInput, referencesOf } from './start-edits.ts'
import { StartInputCard } from './StartInputCard.tsx'

interface Props {
  host: PanelHost
  /** Where the instructions are, which may use a question too. */
  onShowInstructions(): void
}

/** What whoever starts the workflow is asked. */
export function InputsTab({ host, onShowInstructions }: Props) {
  const { startConfig, steps, agents, onStartConfigChange } = host
  const t = useText()
  const canEdit = useCanEdit()
  const { inputs } = startConfig
  const [dragged, setDragged] = useState<string | null>(null)
  // `undefined` means that nobody has chosen yet, so the first card is open; `null` means that the
  // user closed the open one.
  const [opened, setOpened] = useState<string | null | undefined>(undefined)
  // The id of the card whose deletion was refused. Adding a question or deleting one successfully
  // clears it.
  const [blocked, setBlocked] = useState<string | null>(null)
  /** The one whose name comes next. */
  const [added, setAdded] = useState<string | null>(null)
  // Once it has gone, a step back may bring it again: then nobody waits to name it.
  if (added !== null && !inputs.some(({ id }) => id === added)) setAdded(null)
  // One that went away leaves the first one open; all can be closed.
  const expanded = opened === null || inputs.some(({ id }) => id === opened) ? opened : inputs[0]?.id

  // Changes are computed from `newest` and not from the `inputs` of this render, so edits that
  // follow each other closely don't overwrite one another. `act` stays empty except for changes
  // inside a card, which pass a string with that input's id.
  const edit = (change: (newest: readonly WorkflowInput[], config: PipelineStartConfig) => WorkflowInput[], act = '') =>
    onStartConfigChange((newest) => ({ ...newest, schemaVersion: 2, inputs: change(newest.inputs, newest) }), act)
  const add = (type: 'agent' | 'text') =>
    edit((newest) => {
      const name =
        type === 'agent' ? 'pipelines.start.defaultAgentInputName' : 'pipelines.start.defaultVariableInputName'
      // Created inside the updater because it depends on the newest list: with two questions
      // there, the name is built with a count of 3. The id is known just after this, which is why
      // the states are set here as well.
      const input = createWorkflowInput(newest, t(name, { count: newest.length + 1 }), type)
      setOpened(input.id)
      setAdded(input.id)
      setBlocked(null)
      return [...newest, input]
    })
  return (
    <>
      <section className="grid gap-2">
        <SectionHeading level={3} title={t('pipelines.start.workflowInputs')} />
        <p className="-mt-1.5 text-xs leading-4 text-muted">{t('pipelines.start.workflowInputsHelp')}</p>
        {canEdit && (
          <div role="group" aria-label={t('pipelines.start.addInput')} className="flex flex-wrap gap-2">
            <Button size="sm" variant="secondary" onClick={() => add('agent')}>
              <Bot size={14} aria-hidden />
              {t('pipelines.start.addAgentInput')}
            </Button>
            <Button size="sm" variant="secondary" onClick={() => add('text')}>
              <TextCursorInput size={14} aria-hidden />
              {t('pipelines.start.addVariableInput')}
            </Button>
          </div>
        )}
      </section>
      {inputs.length === 0 && (
        <p className="rounded-lg border border-dashed border-line-strong px-3 py-6 text-center text-muted">
          {t('pipelines.start.noInputs')}
        </p>
      )}
      {inputs.length > 0 && (
        <ul className="grid gap-2">
          {inputs.map((input, place) => {
            // Computed for each card at each render, so the block on deletion follows the current
            // steps and instructions.
            const references = referencesOf(input, startConfig, steps)
            const { id } = input
            return (
              <StartInputCard
                key={id}
                input={input}
                place={place}
                count={inputs.length}
                agents={agents}
                problems={inputProblems(input, inputs, t)}
                isRole={steps.some((step) => step.type === 'agent_execution' && step.contextInputId === id)}
                references={references.count}
                isOpen={id === expanded}
                isNew={id === added}
                isBlocked={id === blocked}
                onToggle={() => {
                  // Closing stores `null`, not `undefined`; with `undefined` the first card would
                  // spring open again.
                  setOpened(id === expanded ? null : id)
                  setAdded(null)
                }}
                onChange={(next) =>
                  edit((newest) => newest.map((old) => (old.id === id ? next : old)), `start input ${id}`)
                }
                onMove={(to) => edit((newest) => moveInput(newest, id, to))}
                onDelete={() => {
                  // With a count of 2, say, nothing is removed: the card is opened so that its
                  // notice can be seen, and marked as blocked.
                  if (references.count) {
                    setOpened(id)
                    return setBlocked(id)
                  }
                  setBlocked(null)
                  edit((newest) => newest.filter((old) => old.id !== id))
                }}
                onOpenReference={() => {
                  // A count above zero without any step means that the reference is in the shared
                  // instructions, so that tab is shown instead. With several steps, the first one
                  // is opened.
                  const [first] = references.steps
                  if (first === undefined) onShowInstructions()
                  else host.onShowStep(first)
                }}
                onDragStart={(event) => {
                  event.dataTransfer.effectAllowed = 'move'
                  // Some browsers start a drag only once data has been set. The dragged id itself
                  // is kept in state, so the drop handler doesn't read this entry.
                  event.dataTransfer.setData('text/plain', '')
                  setDragged(id)
                }}
                onDragEnd={() => setDragged(null)}
                onDragOver={(event) => {
                  // Browsers refuse a drop unless `dragover` is cancelled. Doing so just while one
                  // of these cards is dragged keeps files or text from elsewhere out.
                  if (dragged) event.preventDefault()
                }}
                onDrop={() => {
                  // The target is the index of the card under the pointer: dropping the first of
                  // three cards on the last one moves it to index 2. Dropping a card on itself
                  // changes nothing, so no edit is sent.
                  if (dragged && dragged !== id) edit((newest) => moveInput(newest, dragged, place))
                  setDragged(null)
                }}
              />
            )
          })}
        </ul>
      )}
    </>
  )
}
