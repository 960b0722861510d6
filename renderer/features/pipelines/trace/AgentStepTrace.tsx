/*
 * Renders what an agent step recorded, from the flat list of its test-run events. AgentStepTrace
 * sorts the events by type into groups and shows them in a fixed sequence: output variables,
 * prompt and response cards, tool calls, then reviews. The variables come from outputOf, which
 * takes the last event payload whose data is a record, so later results replace earlier ones.
 * Within a group the events keep their incoming order, which the index keys rely on.
 */
import { useText } from '../../../core/i18n.ts'
import { variableTypeLabel } from '../fields/VariableTypeChip.tsx'
import { isRecord, testEventPayload, type Fields, type PipelineTestEvent } from '../test-run/events.ts'
import { AgentReviewView } from './AgentReviewView.tsx'
import {
  nonBlankStrings,
  promptEventIndex,
  recordOf,
  recordsOf,
  textOf,
  thinkingTagFor,
  traceEventJson,
  traceEventLabel,
} from '../test-run/payload.ts'
import { PromptTraceCard } from './PromptTraceCard.tsx'
import { ThinkingTag } from './ThinkingTag.tsx'
import { ToolCallEvent } from './ToolCallCard.tsx'
import { Chip, Chips, Part } from './TraceBlock.tsx'
import { VariableWrites } from './VariableWrites.tsx'

/** The variables that the agent was to set, and how far it did. */
function AgentVariables({ output }: { output: Fields }) {
  const t = useText()
  const definitions = recordsOf(output['outputVariableDefinitions'])
  const invalid = recordsOf(output['invalidOutputVariables']).map(
    ({ name, reason }) => `${textOf(name)}: ${textOf(reason)}`,
  )
  // Invalid variables win over missing ones: the missing names are listed only if no entry is
  // invalid. An entry with name "total" and reason "not a number" reads "total: not a number",
  // while missing ones show their bare names.
  const faults = invalid.length ? invalid : nonBlankStrings(output['missingOutputVariables'])
  return (
    <>
      {definitions.length > 0 && (
        <Part title={t('pipelines.testRun.agentVariables')}>
          <Chips>
            {definitions.map(({ name, type, defaultValue }) => (
              <Chip key={textOf(name)} isCode>
                {textOf(name)} <span className="text-muted">{t(variableTypeLabel(textOf(type)))}</span>
                {defaultValue !== undefined && (
                  <span className="font-sans text-muted">
                    {t('pipelines.testRun.labelled', {
                      label: t('pipelines.testRun.defaultValue'),
                      value: textOf(defaultValue),
                    })}
                  </span>
                )}
              </Chip>
            ))}
          </Chips>
        </Part>
      )}
      <VariableWrites output={output} />
      {faults.length > 0 && <p className="text-error">{faults.join(', ')}</p>}
    </>
  )
}

/** The last that the step said of its result. */
const outputOf = (events: readonly PipelineTestEvent[]) =>
  recordOf(events.map((event) => testEventPayload(event)['data']).findLast(isRecord))

interface Props {
  events: readonly PipelineTestEvent[]
  promptEvents: readonly PipelineTestEvent[]
}

/** What the agent of a step read, decided and did. */
export function AgentStepTrace({ events, promptEvents }: Props) {
  const t = useText()
  const of = (type: string) => events.filter((event) => event.type === type)
  // Groups by type and not by time: all prompts stand before all responses. If both groups are
  // empty, the agent_llm_call events are shown in their place.
  const said = [...of('agent_prompt'), ...of('agent_llm_response')]
  // Made anew on each render, because labelOf counts up while the cards are mapped. A map kept
  // between renders would go on numbering from the last total.
  const counts = new Map<string, number>()
  const labelOf = (event: PipelineTestEvent) => {
    // Counts per event type, so two prompts and one response are numbered 1, 2 and 1. The count
    // also rises for an event that ends up with a ThinkingTag, so that labelOf must run just once
    // per card.
    const number = (counts.get(event.type) ?? 0) + 1
    counts.set(event.type, number)
    const place = promptEventIndex(event, promptEvents)
    return place === null ? (
      traceEventLabel(event, number, t)
    ) : (
      <ThinkingTag meta={thinkingTagFor(promptEvents, place)} />
    )
  }
  return (
    <>
      <AgentVariables output={outputOf(events)} />
      {(said.length ? said : of('agent_llm_call')).map((event, at) => (
        // oxlint-disable-next-line react/no-array-index-key -- events only ever come behind the last one
        <PromptTraceCard key={`${event.type} ${at}`} label={labelOf(event)} content={traceEventJson(event)} />
      ))}
      {of('agent_tool_call').map((event, at) => (
        // oxlint-disable-next-line react/no-array-index-key -- see above
        <ToolCallEvent key={at} payload={testEventPayload(event)} />
      ))}
      {of('agent_review').map((event, at) => (
        // oxlint-disable-next-line react/no-array-index-key -- see above
        <AgentReviewView key={at} data={testEventPayload(event)} />
      ))}
    </>
  )
}
