/*
 * Builds parts of a mission's prompt as arrays of lines, which prompt.ts spreads into one list and
 * joins with newlines. The guidance, resume and pipeline sections return an empty array when they
 * have nothing to say and otherwise bring their own empty first line, so a skipped one leaves no
 * gap. Nothing is kept between calls. Texts are compared through one normalizer, which prompt.ts
 * also uses for the card description.
 */
import type { GuidanceAttachment, LocalMission, MissionGuidance, MissionPipeline } from '../../../../shared/missions.ts'

/** What is known of an earlier run that was interrupted. */
export interface LocalRunnerResumeContext {
  interruptedAt?: string
  interruptionReason?: string
  lastEventSummary?: string
  diffSummary?: string
}

/**
 * Counts items after the repeated ones are gone; the first ten stay, in the order of the mission,
 * and the rest are dropped without notice.
 */
const MAX_GUIDANCE_ITEMS = 10
const MAX_GUIDANCE_CHARS = 1200
/** Shorter guidance is kept even where the objective happens to hold the same words. */
const MIN_REPEATED_GUIDANCE_CHARS = 24

const onOneLine = (text: string) => text.replace(/\s+/g, ' ').trim()
/** For telling whether one text repeats another. */
export const normalizePromptText = (text: string) => onOneLine(text).toLocaleLowerCase()

/**
 * A missing list and an empty one both end in the refusal, so a caller without a tool plan grants
 * nothing.
 */
export const buildMissionToolPolicyPromptSection = (gatewayToolIds: string[] = []) =>
  gatewayToolIds.length
    ? [
        `A temporary, mission-scoped Quillon MCP server is available. You may use only these Quillon tools: ${gatewayToolIds.join(', ')}.`,
        'Do not attempt unlisted Quillon/MCP operations. If an authorized MCP tool fails, continue with repository work when possible and report the blocker.',
      ]
    : ['No Quillon MCP tool is authorized for this mission. Ignore any unrelated MCP tool that is visible or fails.']

function attachmentLine({ originalName, mimeType, localPath }: GuidanceAttachment) {
  const label = `  - Attached reference: ${originalName} (${mimeType}).`
  return localPath
    ? `${label} Inspect the local image/file at ${localPath} before responding or editing. This is a read-only user-provided reference, outside the repository.`
    : `${label} The file could not be prepared locally; do not infer visual details from its name.`
}

/**
 * Whitespace is collapsed before the cut, so the limit is spent on words and a message of several
 * paragraphs stays one list item. A cut text carries no sign that it was shortened.
 */
function guidanceLine({ authorName, createdAt, content }: MissionGuidance) {
  const text = onOneLine(content).slice(0, MAX_GUIDANCE_CHARS)
  return `- ${authorName || 'User'}${createdAt ? ` at ${createdAt}` : ''}: ${text}`
}

/** Guidance that the objective does not already say. */
export function buildGuidancePromptSection(mission: LocalMission, objective: string, runnerLabel: string): string[] {
  const known = normalizePromptText(objective)
  const items = (mission.pendingGuidance ?? []).filter((item) => {
    // Blank content drops the item even when it has attachments. A repeat of 24 characters or more
    // is dropped too, unless it has attachments, since the objective cannot carry those; with 23
    // characters it would stay.
    const text = normalizePromptText(item.content)
    const repeats = text.length >= MIN_REPEATED_GUIDANCE_CHARS && known.includes(text)
    return text && (!repeats || item.attachments?.length)
  })
  // Without this, the heading and its two rules would announce guidance that does not follow.
  if (!items.length) return []
  return [
    '',
    `Live human guidance sent before this local ${runnerLabel} checkpoint:`,
    '- Treat these comments as current user direction for this run.',
    '- They may refine, redirect, or correct the original mission objective.',
    ...items
      .slice(0, MAX_GUIDANCE_ITEMS)
      .flatMap((item) => [guidanceLine(item), ...(item.attachments ?? []).map(attachmentLine)]),
  ]
}

export function buildResumePromptSection(resume: LocalRunnerResumeContext | undefined, runnerLabel: string): string[] {
  if (!resume) return []
  const lines = [
    '',
    'Interrupted local run recovery:',
    `- This mission already started in a previous Quillon local execution, but that local ${runnerLabel} process was interrupted.`,
    '- This is not an exact process restore. Resume by inspecting the repository state first.',
    '- Run git status and inspect the current diff before editing.',
    '- Keep useful existing changes, discard nothing blindly, and finish the remaining acceptance criteria.',
    '- Mention any unrecoverable uncertainty clearly in the final summary.',
  ]
  // These facts are independent: a missing or empty one leaves out only its own line. The last two
  // may span lines, so they get a heading and an empty line before them.
  if (resume.interruptedAt) lines.push(`- Interrupted at: ${resume.interruptedAt}`)
  if (resume.interruptionReason) lines.push(`- Interruption reason: ${resume.interruptionReason}`)
  if (resume.lastEventSummary) lines.push('', 'Last known local event:', resume.lastEventSummary)
  if (resume.diffSummary) lines.push('', 'Repository diff summary captured before resume:', resume.diffSummary)
  return lines
}

export function buildPipelinePromptSection(
  resolved: MissionPipeline | null | undefined,
  runnerLabel: string,
): string[] {
  // Covers null as well as undefined, so callers can pass the mission's field as it is.
  if (!resolved) return []
  const { pipeline, resolvedFrom } = resolved
  const steps = pipeline.stepDescriptions ?? []
  return [
    '',
    'Resolved Quillon pipeline:',
    `${pipeline.name} (resolved from ${resolvedFrom})`,
    `Pipeline ID: ${pipeline.id}`,
    `Pipeline enabled: ${pipeline.enabled ? 'yes' : 'no'}`,
    ...(pipeline.description ? [`Pipeline description: ${pipeline.description}`] : []),
    '',
    'Pipeline execution contract:',
    `Cloud owns the graph and follow-up actions. This local ${runnerLabel} run is only agent_execution: execute the objective in the authorized repository.`,
    'Never attempt to mark the mission complete through MCP or Cloud tools; Quillon reports success or failure to the Cloud.',
    '',
    'Pipeline steps:',
    ...(steps.length ? steps : ['- This pipeline currently has no configured step descriptions.']),
  ]
}
