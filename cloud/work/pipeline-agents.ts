import type { AgentExecutionStep, OutputVariable } from '../../renderer/api/pipeline-steps.ts'
import type { OutputVariableDefinition } from '../../shared/missions.ts'
import { agents, type AgentRow } from '../agents/agents.ts'
import { expireWork, hostStatusOf, runnerHosts } from '../agents/desktop-hosts.ts'
import { addMission, hasEnded, reportProgress } from '../agents/missions.ts'
import { isOver, replacementKey, say, type PipelineRunRow } from '../pipelines/pipeline-runs.ts'
import { cards } from '../projects/cards.ts'
import type { Cloud } from '../server/cloud.ts'
import { languageOf } from '../server/directory.ts'
import { now, textOf } from '../server/input.ts'
import { sayIn } from '../server/words.ts'
import { cancelMission, placeOfWork, playMission, subjectOf } from './agent-work.ts'
import type { Outcome } from './pipeline-work.ts'
import { fillIn, valuesAt } from './pipeline-values.ts'

/** An agent's work that came to nothing. A person decides how the run goes on. */
export class AgentFailure extends Error {
  readonly agent: AgentRow
  constructor(message: string, agent: AgentRow) {
    super(message)
    this.agent = agent
  }
}

/** The agent of a step: one who took over, the one of its role, a fixed one, the card's own, or the first that has time. */
function agentFor(cloud: Cloud, run: PipelineRunRow, index: number, step: AgentExecutionStep) {
  const role = run.agentBindings?.roles.find(({ inputId }) => inputId === step.contextInputId)
  const agentId = run.replacements?.[replacementKey(run, index)] ?? role?.agentConfigId ?? step.agentId
  const assigned = cards(cloud).get(run.cardId ?? '')?.assigneeIds ?? []
  const known = agents(cloud).filter(({ workspaceId }) => workspaceId === run.workspaceId)
  const found =
    known.find(({ id }) => id === agentId) ??
    known.find(({ userId }) => assigned.includes(userId)) ??
    known.find(({ status, isSystem }) => status === 'active' && !isSystem)
  const words = sayIn(languageOf(cloud, run.workspaceId))
  if (!found) throw new Error(words('No agent can take this step.', 'Aucun agent ne peut prendre cette étape.'))
  return found
}

const VALUES: Record<OutputVariable['type'], () => unknown> = {
  text: () => 'checkout-button.ts',
  number: () => 3,
  boolean: () => true,
  date: () => now().slice(0, 10),
  json: () => ({ files: ['checkout-button.ts'], tests: 212 }),
}

const definitionsOf = ({ outputVariables = [] }: AgentExecutionStep) => outputVariables.filter(({ name }) => name)
const hasDefault = ({ defaultValue }: OutputVariable) => defaultValue !== undefined && defaultValue !== ''

/**
 * What an agent returns under the names that its step asks for. What it has no word on keeps its default. Only an agent of
 * the cloud has prepared words; one on a computer has `said` its own.
 */
function outputOf(step: AgentExecutionStep, said?: Record<string, unknown>) {
  const definitions = definitionsOf(step)
  if (!definitions.length) return {}
  // Asked for a text, a computer may fill a date with its whole report.
  const isDate = (name: string) => definitions.some((known) => known.name === name && known.type === 'date')
  const isSaid = ([name, value]: [string, unknown]) =>
    value !== null && value !== '' && (!isDate(name) || /^\d{4}-\d{2}-\d{2}/.test(textOf(value)))
  const own = new Map(Object.entries(said ?? {}).filter(isSaid))
  const defaulted = definitions.filter((known) => hasDefault(known) && !own.has(known.name))
  const valueOf = (known: OutputVariable) => (said ? own.get(known.name) : VALUES[known.type]())
  return {
    outputVariables: Object.fromEntries(
      definitions
        .map((known) => [known.name, defaulted.includes(known) ? known.defaultValue : valueOf(known)] as const)
        .filter(([, value]) => value !== undefined),
    ) as Record<string, unknown>,
    outputVariableDefinitions: definitions.map(({ name, type, defaultValue }) => ({ name, type, defaultValue })),
    defaultedOutputVariables: defaulted.map(({ name }) => name),
  }
}

/** The same, as a mission asks for it: it knows no dates. */
const askedOf = (step: AgentExecutionStep): OutputVariableDefinition[] =>
  definitionsOf(step).map((known) => ({
    name: known.name,
    type: known.type === 'date' ? 'text' : known.type,
    description: known.type === 'date' ? `${known.description} (YYYY-MM-DD)`.trim() : known.description,
    ...(hasDefault(known) && { defaultValue: known.defaultValue }),
  }))

/** Whether a computer that was heard of a moment ago has the agent's tool. One that always counts as on never works. */
const hasComputer = (cloud: Cloud, { workspaceId, localRunner }: AgentRow) =>
  runnerHosts(cloud)
    .filter((host) => host.workspaceId === workspaceId && hostStatusOf(host) === 'online' && host.lastSeenAt <= now())
    .some(({ providers }) =>
      providers.some(({ provider, state }) => provider === localRunner?.provider && state === 'ready'),
    )

const TOKENS = { promptTokens: 1840, completionTokens: 260, totalTokens: 2100 }
const CALL = { model: 'quillon-large', durationMs: 900, tokens: TOKENS, cost: 0.0107 }

/** What an agent says to its model and its tools on the way, in the words of a test. */
export function traceOf(language: 'en' | 'fr', agent: AgentRow, objective: string, isDryRun: boolean) {
  const words = sayIn(language)
  const card = { title: objective.slice(0, 80) }
  return [
    [
      'agent_prompt',
      {
        systemPrompt: `You are ${agent.name}.\n\n## Rules\n- Change as little as you can.\n- [ ] Read the card first.\n- [ ] Say what you did.`,
        userMessage: `${objective}\n\n${words('What is known already:', 'Ce que l’on sait déjà :')} {"status": "open"}`,
      },
    ],
    ['agent_llm_call', { phase: 'planning', ...CALL }],
    [
      'agent_planning',
      {
        plan: {
          steps: [
            { description: words('Read the card', 'Lire la carte'), toolsNeeded: ['get_card_details'] },
            { description: words('Write down the findings', 'Écrire les conclusions'), toolsNeeded: [] },
          ],
        },
      },
    ],
    ['agent_tool_call', { toolName: 'get_card_details', args: { include: ['comments'] }, isDryRun }],
    ['agent_tool_result', { toolName: 'get_card_details', success: true, result: { success: true, data: card } }],
    [
      'agent_llm_response',
      {
        phase: 'execution',
        ...CALL,
        text: words(
          `I have read what is asked [1]. The findings come next.\n\n- [x] Read the card\n- [ ] Write down the findings`,
          `J’ai lu ce qui est demandé [1]. Les conclusions viennent ensuite.\n\n- [x] Lire la carte\n- [ ] Écrire les conclusions`,
        ),
      },
    ],
  ] as const satisfies readonly (readonly [string, Record<string, unknown>])[]
}

/** In the words of a mission. */
const AS_MISSION: Partial<Record<string, string>> = {
  agent_prompt: 'debug_prompt',
  agent_llm_call: 'llm_call',
  agent_tool_call: 'debug_tool_call',
  agent_tool_result: 'debug_tool_result',
  agent_llm_response: 'debug_llm_response',
}

export async function runAgent(
  cloud: Cloud,
  run: PipelineRunRow,
  index: number,
  step: AgentExecutionStep,
): Promise<Outcome> {
  const input = run.startConfig?.inputs.find(({ id }) => id === step.contextInputId)
  const isLeftOut = step.agentMode === 'context_input' && input?.required === false
  if (isLeftOut && !run.agentBindings?.roles.some(({ inputId }) => inputId === input.id))
    return { status: 'skipped', data: {}, next: step.nextSteps }

  const agent = agentFor(cloud, run, index, step)
  // What any computer may do is played here when there is none.
  const place = placeOfWork(cloud, agent)
  const isLocal = Boolean(place.targetHostId) || (place.executionMode === 'local_desktop' && hasComputer(cloud, agent))
  const language = languageOf(cloud, run.workspaceId)
  const words = sayIn(language)
  if (agent.status !== 'active')
    throw new Error(words(`${agent.name} is not active.`, `${agent.name} n’est pas actif.`))
  const objective = fillIn(step.objective ?? step.label ?? '', valuesAt(cloud, run, index)).text
  const trace = traceOf(language, agent, objective, run.isDryRun)
  // An objective that is a question is one for people.
  const asks = objective.trim().endsWith('?') && !run.asked.includes(index)
  if (asks) run.asked.push(index)
  const summary = {
    objectiveMet: !asks,
    confidence: asks ? 'medium' : 'high',
    actionsPerformed: [objective],
    openQuestions: asks ? [objective] : [],
    signals: [],
  }
  const data = {
    agentId: agent.id,
    agent: { name: agent.name },
    stepsExecuted: 2,
    summary,
    agentRunStatus: 'completed',
    resolutionStatus: asks ? 'needs_input' : 'done',
    ...(!asks && outputOf(step)),
  }
  const end: Outcome = asks
    ? {
        status: 'waiting_input',
        reason: words(`${agent.name} asks: ${objective}`, `${agent.name} demande : ${objective}`),
        data,
        next: [],
      }
    : { data, next: step.nextSteps }

  if (run.isTestRun) {
    for (const [type, said] of trace) {
      say(run, type, said, index)
      await cloud.pause(0.35)
    }
    say(run, 'agent_reviewing', {}, index)
    await cloud.pause(0.3)
    say(run, 'agent_review', { summary: objective, review: summary, status: 'completed', stepsExecuted: 2 }, index)
    return end
  }
  const mission = addMission(cloud, {
    workspaceId: run.workspaceId,
    agentUserId: agent.userId,
    launcherUserId: run.launcherId,
    objective,
    ...subjectOf(cloud, cards(cloud).get(run.cardId ?? ''), run.projectId),
    ...(isLocal && { ...place, more: { outputVariableDefinitions: askedOf(step) } }),
  })
  run.dagState.activeAgentMissionRuns[index] = mission.id
  if (!isLocal) {
    for (const [type, said] of trace) {
      const event = AS_MISSION[type]
      if (event) reportProgress(mission, { event, data: said })
    }
    cloud.play(() => playMission(cloud, mission))
  }
  // It may have stopped to ask, and whoever answers has it go on; or a computer is at it.
  while (!hasEnded(mission) && !isOver(run)) {
    await cloud.pause(0.5)
    // One that is gone may have been the last that asks for work.
    expireWork(cloud)
  }
  delete run.dagState.activeAgentMissionRuns[index]
  if (!hasEnded(mission)) cancelMission(cloud, mission, words('The workflow was stopped.', 'Le workflow a été arrêté.'))
  if (mission.status === 'failed' || mission.status === 'cancelled')
    throw new AgentFailure(mission.summaryText || mission.status, agent)
  const { resolutionStatus, summaryText, completion } = mission
  const review = { ...summary, actionsPerformed: [summaryText ?? objective] }
  const isMet = resolutionStatus === 'done'
  if (isLocal) {
    const said = { ...data, ...outputOf(step, completion?.outputVariables ?? {}) }
    return {
      data: { ...said, agentRunStatus: mission.status, resolutionStatus, summary: { ...review, objectiveMet: isMet } },
      next: step.nextSteps,
    }
  }
  const agentTrace = trace.map(([type, said]) => ({ type, timestamp: mission.createdAt, data: said }))
  const ended = { agentRunStatus: mission.status, ...(!asks && { resolutionStatus }), agentTrace }
  return { ...end, data: { ...data, ...ended, summary: { ...review, objectiveMet: !asks && isMet } } }
}
