/*
 * Turns a mission into the one text that a runner gives its tool. buildMissionPrompt picks one of
 * three builders by role and kind; they return lines, with optional sections spread in between,
 * and it joins them and may put a language sentence on top. The completion section ends all three,
 * so the form of the answer is the last thing the tool reads. Two further functions take the
 * finished prompt: one measures it for telemetry, the other throws when it is too long for a
 * command-line argument.
 */
import type { LocalMission } from '../../../../shared/missions.ts'
import { buildStructuredCompletionPromptSection } from './completion-contract.ts'
import {
  buildGuidancePromptSection,
  type LocalRunnerResumeContext,
  normalizePromptText,
  buildPipelinePromptSection,
  buildResumePromptSection,
  buildMissionToolPolicyPromptSection,
} from './prompt-sections.ts'
import { buildReferenceFidelityPromptSection } from './visual-reference.ts'
import { buildWorkBreakdownPromptSection } from './work-breakdown.ts'

/**
 * A language that is not listed here adds no sentence to the prompt, and the mission runs without
 * one.
 */
const MISSION_LANGUAGE_NAMES: Record<string, string> = { fr: 'French', en: 'English' }
/**
 * Both markers are tied to the start of the text and need their line break; the same words further
 * on are ordinary text and stay.
 */
const COMMENT_REPLY_MARKER = /^\[quillon:comment-reply\]\n/
const CHAT_REPLY_MARKER = /^\[quillon:local-chat-reply\]\n/
/**
 * In UTF-16 units, as Windows counts. It allows 32,767 for the whole command line, so this leaves
 * room for the program's path and the other arguments.
 */
const MAX_WINDOWS_PROMPT_CHARS = 30_000
/** Of one argument on Linux, and nearly all of the whole command line on macOS. */
const MAX_PROMPT_BYTES = { linux: 128 * 1024, other: 900_000 }

export interface MissionPromptOptions {
  /** How the texts name the tool. */
  runnerLabel?: string
  /**
   * Reaches decisions and ordinary missions; a comment reply ignores all these options.
   */
  resume?: LocalRunnerResumeContext
  toolPlan?: { gatewayToolIds: string[] }
  /** Given only by a runner that tells isolated workspaces from repositories. */
  repository?: { id: string }
}

/** Decision sessions steer a project's pilot; they never see a repository. */
export const isOrchestrationDecisionMission = (mission: LocalMission) =>
  mission.kind === 'orchestration' || mission.orchestrationRole === 'decision'

/**
 * Always speaks of the isolated empty workspace, so options.repository has no effect here. The
 * pipeline, the card and the output variables are not mentioned either, even when the mission has
 * them.
 */
function decisionPrompt(mission: LocalMission, { runnerLabel = 'Codex', resume, toolPlan }: MissionPromptOptions) {
  // No plan and a plan without tools read the same: the session is told to report the missing
  // capability and not to act.
  const tools = toolPlan?.gatewayToolIds ?? []
  return [
    'Act as the technical director of this Quillon project for one finite orchestration decision session.',
    'Inspect project state, organize cards and dependencies, choose authorized assignees, activate eligible cards, and review submitted evidence through the mission-scoped orchestration tools.',
    'Implementation and production of deliverables belong to the designated agents and humans. Do not implement cards yourself, modify files, create deliverables, or use repo.write or terminal.exec.',
    'Run in the isolated empty mission workspace. A linked project repository does not authorize access to it during this director session.',
    'Use only the explicitly exposed mission tools. Do not use pre-existing plugins, MCP servers, skills, connected Apps, or unlisted native tools.',
    tools.length
      ? `Authorized Quillon mission tools: ${tools.join(', ')}.`
      : 'No Quillon mission tool is authorized. Report this missing capability and return without acting.',
    'Assign only members of the approved project team. Respect locked assignments, human milestones, dependencies, resource reservations, and the configured concurrency.',
    'A worker’s completion statement is evidence to examine. Accept a card only after its criteria and required verification are supported by the actual result.',
    'Continue independent branches while a question blocks another branch. Persist questions and useful reversible assumptions using the authorized tools.',
    'Finish this session when its decisions have been persisted and no further immediate action is useful. Quillon will wake the pilot after new project events; do not poll continuously or wait for all workers.',
    'A done resolution means this decision session finished. It never means the whole project is complete. Claim project completion only after the authorized project completion tool confirms it.',
    'Return empty completedSubtaskIds and completedChecklistItemIds; project deliverables are validated through orchestration tools.',
    '',
    `Runner: ${runnerLabel}`,
    `MissionRunId: ${mission.id}`,
    `OrchestrationRunId: ${mission.orchestrationRunId || 'not provided'}`,
    `Project: ${mission.project.name}`,
    '',
    'Decision session objective and project context:',
    mission.objective || 'Inspect the current pilot state and make the next useful decisions.',
    ...buildGuidancePromptSection(mission, mission.objective ?? '', runnerLabel),
    ...buildResumePromptSection(resume, runnerLabel),
    ...buildStructuredCompletionPromptSection('work'),
  ]
}

/**
 * Leaves out guidance, resume and pipeline, and asks for the 'reply' form of completion where the
 * other prompts ask for 'work'. The default text stands in only for a missing objective; an empty
 * one stays empty.
 */
const commentReplyPrompt = (mission: LocalMission) => [
  'You are preparing a direct reply to a user comment in Quillon.',
  'Do not modify files, run a pipeline, change the board, or mark any task, checklist item, or subtask complete.',
  'Never promise a future correction or change. If the user asks for an action, clearly state that this read-only reply cannot perform it.',
  'Do not call Quillon Cloud, Quillon MCP, or board/status tools.',
  'You may inspect the authorized repository only when it is necessary to answer accurately.',
  'Return only the concise, helpful reply that Quillon should post to the user. Do not describe this instruction.',
  '',
  `MissionRunId: ${mission.id}`,
  `Project: ${mission.project.name}`,
  `Card: ${mission.card?.title || 'No card title'}`,
  '',
  'Conversation context and latest message:',
  mission.objective?.replace(COMMENT_REPLY_MARKER, '') ?? 'No message was provided.',
  ...buildStructuredCompletionPromptSection('reply'),
]

/**
 * The order matters to the reader: rules first, then the objective, then what refines it, then the
 * breakdown of the work. The sections are spread without conditions here, as they decide
 * themselves whether they have lines.
 */
function missionPrompt(mission: LocalMission, options: MissionPromptOptions) {
  const { runnerLabel = 'Codex', resume, toolPlan, repository } = options
  // Removed before anything else uses the objective, so the marker neither reaches the tool nor
  // takes part in the comparisons below.
  const missionObjective = mission.objective?.replace(CHAT_REPLY_MARKER, '')
  // Only a missing objective falls back to the card's description; an empty one is kept as it is.
  // An empty description in turn gives way to the fixed text.
  const objective = missionObjective ?? (mission.card?.description || 'No objective.')
  const description = mission.card?.description?.trim()
  // Compared without regard to case and spacing. When the description already serves as the
  // objective it holds itself, so it is not printed a second time.
  const repeats = description && normalizePromptText(objective).includes(normalizePromptText(description))
  return [
    'Execute this Quillon mission on this machine.',
    repository?.id.startsWith('isolated-')
      ? 'This project has no linked local repository. Work only in the isolated empty mission workspace; do not access unrelated paths or assume project files are available.'
      : 'Work only inside the authorized local repository. Do not commit, push, or access unrelated paths.',
    `Quillon owns completion, comments, board updates, approvals, and pipeline state after this local ${runnerLabel} run exits. Never call Cloud or board/status tools unless an authorized mission MCP tool below has that exact name.`,
    ...buildMissionToolPolicyPromptSection(toolPlan?.gatewayToolIds),
    'Use only exposed native and mission MCP tools; pre-existing plugins, MCPs, skills, connected Apps, and external writes are unauthorized.',
    'Reuse installed dependencies. Do not install, update, purge, or regenerate them unless the objective requires it.',
    'Choose verification that is proportional to the mission objective and acceptance criteria. Do not run broad repository-wide checks solely for a documentary or narrowly scoped task when those checks cannot validate that task.',
    'If a script requests an interactive reinstall or registry access, use its existing local executable only when equivalent and report its real exit result.',
    'Never leave a long-running server, watcher, or interactive command attached to the runner. Do not use the runner-managed background-task facility for a persistent process. Start it through explicit OS-level detachment inside a finite shell call, with stdin closed and output redirected, then verify readiness with a separate finite command so this run can return a result.',
    '',
    `MissionRunId: ${mission.id}`,
    `Project: ${mission.project.name}`,
    `GitHub repository: ${mission.project.githubRepoFullName || 'not linked'}`,
    `Card: ${mission.card?.title || 'No card title'}`,
    '',
    'Mission objective:',
    objective,
    ...buildGuidancePromptSection(mission, missionObjective ?? '', runnerLabel),
    ...buildReferenceFidelityPromptSection(mission),
    ...buildResumePromptSection(resume, runnerLabel),
    ...buildPipelinePromptSection(mission.pipeline, runnerLabel),
    ...(description && !repeats ? ['', 'Additional card description:', description] : []),
    ...buildWorkBreakdownPromptSection(mission.card),
    ...buildStructuredCompletionPromptSection('work', mission.outputVariableDefinitions),
  ]
}

/** The instructions that every runner sends to its tool. */
export function buildMissionPrompt(mission: LocalMission, options: MissionPromptOptions = {}): string {
  // The decision check must come first: a mission of kind 'comment_reply' may carry the decision
  // role, and would otherwise get the prompt of a plain reply.
  const lines = isOrchestrationDecisionMission(mission)
    ? decisionPrompt(mission, options)
    : mission.kind === 'comment_reply'
      ? commentReplyPrompt(mission)
      : missionPrompt(mission, options)
  const body = lines.join('\n')
  // The empty key stands for a mission without a language and finds no name. English is listed
  // too, so 'en' gets its sentence just like 'fr'.
  const language = MISSION_LANGUAGE_NAMES[mission.language ?? '']
  if (!language) return body
  return `Write everything people will read (the summary and its headings, comments, replies) in ${language}.\n\n${body}`
}

/** The prompt's size, for the event that opens a run. */
export function buildLocalPromptTelemetry(prompt: string) {
  // Array.from walks code points, so an emoji of two UTF-16 units counts once; prompt.length would
  // count it twice.
  const promptChars = Array.from(prompt).length
  // A rough guess of four characters to a token, rounded up and never below 1: 9 characters give
  // 3, an empty prompt gives 1.
  return { promptChars, promptEstimatedTokens: Math.max(1, Math.ceil(promptChars / 4)) }
}

/** For tools that take the prompt as an argument: systems refuse a longer one in words that help nobody. */
export function assertPromptFits(prompt: string, label: string, platform = process.platform) {
  // The platform is a parameter so that the limits of another system can be tried on any computer.
  if (platform === 'win32') {
    // Exactly 30,000 still passes here, unlike the limits below, where reaching the number is
    // already too much.
    if (prompt.length > MAX_WINDOWS_PROMPT_CHARS)
      throw new Error(`${label} cannot receive a mission this long on Windows.`)
    // The byte limits below belong to the other systems and must not be applied on top.
    return
  }
  // Counts UTF-8 bytes and not characters: 65,536 letters "é" make 131,072 bytes and are refused
  // on Linux. Equality is refused as well, because the zero byte that ends an argument counts
  // towards the limit there.
  if (Buffer.byteLength(prompt) >= (platform === 'linux' ? MAX_PROMPT_BYTES.linux : MAX_PROMPT_BYTES.other))
    throw new Error(
      `${label} cannot receive a mission this long on this computer. Shorten it or choose another coding app.`,
    )
}
