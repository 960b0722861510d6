import type { AgentExecutionStep, OutputVariable } from '../../renderer/api/pipeline-steps.ts'
import { agents, type AgentRow } from '../agents/agents.ts'
import { addMission, hasEnded, reportProgress } from '../agents/missions.ts'
import { isOver, replacementKey, say, type PipelineRunRow } from '../pipelines/pipeline-runs.ts'
import { cards } from '../projects/cards.ts'
import type { Cloud } from '../server/cloud.ts'
import { languageOf } from '../server/directory.ts'
import { now } from '../server/input.ts'
import { sayIn } from '../server/words.ts'
import { placeOfWork, playMission, subjectOf } from './agent-work.ts'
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

/** What an agent returns under the names that its step asks for. What it has no word on keeps its default. */
function outputOf(step: AgentExecutionStep) {
  const definitions = (step.outputVariables ?? []).filter(({ name }) => name)
  if (!definitions.length) return {}
  const defaulted = definitions.filter(({ defaultValue }) => defaultValue !== undefined && defaultValue !== '')
  return {
    outputVariables: Object.fromEntries(
      definitions.map((known) => [known.name, defaulted.includes(known) ? known.defaultValue : VALUES[known.type]()]),
    ) as Record<string, unknown>,
    outputVariableDefinitions: definitions.map(({ name, type, defaultValue }) => ({ name, type, defaultValue })),
    defaultedOutputVariables: defaulted.map(({ name }) => name),
  }
}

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
  // What any computer may do is played here: there may be none.
  const place = placeOfWork(cloud, agent)
  const isLocal = Boolean(place.targetHostId)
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
    ...(isLocal && place),
  })
  run.dagState.activeAgentMissionRuns[index] = mission.id
  if (!isLocal) {
    for (const [type, said] of trace) {
      const event = AS_MISSION[type]
      if (event) reportProgress(mission, { event, data: said })
    }
    await playMission(cloud, mission)
  }
  // It may have stopped to ask, and whoever answers has it go on; or a computer is at it.
  while (!hasEnded(mission) && !isOver(run)) await cloud.pause(0.5)
  delete run.dagState.activeAgentMissionRuns[index]
  if (mission.status === 'failed' || mission.status === 'cancelled') throw new AgentFailure(mission.status, agent)
  const { resolutionStatus, summaryText } = mission
  const actionsPerformed = [summaryText ?? objective]
  if (isLocal) {
    const review = { ...summary, objectiveMet: resolutionStatus === 'done', actionsPerformed }
    return {
      data: { ...data, agentRunStatus: mission.status, resolutionStatus, summary: review },
      next: step.nextSteps,
    }
  }
  const agentTrace = trace.map(([type, said]) => ({ type, timestamp: mission.createdAt, data: said }))
  const review = { ...summary, actionsPerformed }
  return { ...end, data: { ...data, agentRunStatus: mission.status, summary: review, agentTrace } }
}
