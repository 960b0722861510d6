import { mkdtemp } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import path from 'node:path'
import type { LocalAiJob, LocalMission, ResolutionStatus } from '../../../../shared/missions.ts'
import { LOCAL_NATIVE_TOOL_IDS, REASONING_EFFORTS } from '../../../../shared/runners.ts'
import { runCodexMission } from '../codex/runner.ts'
import { removeRunnerTree } from '../environment/temporary.ts'
import { parseJsonLine, textOf } from '../../json.ts'
import type { LocalRunnerExecutionPlan } from '../policy/plan.ts'
import type { CodexRuntime } from './runtimes.ts'

/** By these Codex reaches the files of this computer. A version that lacks one refuses to start. */
const LOCAL_FEATURES = ['shell_tool', 'unified_exec', 'view_image']
const STATUSES: ResolutionStatus[] = ['done', 'partial', 'blocked', 'needs_input', 'impossible']

export interface LocalChatReply {
  text: string
  objectiveMet: boolean
  resolutionStatus: ResolutionStatus
}

/** Lets Codex answer a chat message in an empty folder, without any tool. */
export async function runCodexChatReply(job: LocalAiJob, codex: CodexRuntime, signal: AbortSignal) {
  const texts = [job.input['system'], job.input['user']].map((text) => textOf(text).trim())
  const prompt = texts.filter(Boolean).join('\n\n')
  if (!prompt) throw new Error('Local chat reply job is missing a prompt.')
  const folder = await mkdtemp(path.join(tmpdir(), 'quillon-local-chat-'))
  try {
    const { executablePath, argsPrefix } = await codex.resolveExecutionTarget('cli')
    const effort = job.candidate.options?.['reasoningEffort']
    const { summary } = await runCodexMission({
      executablePath,
      argsPrefix,
      repository: { id: `isolated-chat-${job.id}`, path: folder },
      mission: chatMission(job.id, prompt),
      codexModel: job.candidate.model,
      codexReasoningEffort: REASONING_EFFORTS.find((known) => known === effort),
      toolPlan: chatToolPlan(folder),
      signal,
      onEvent() {},
    })
    return normalizeLocalChatReplyResult(summary)
  } finally {
    await removeRunnerTree(folder)
  }
}

const chatMission = (jobId: string, prompt: string): LocalMission => ({
  id: `local-chat-job-${jobId}`,
  kind: 'chat_reply',
  status: 'running',
  objective: `[quillon:local-chat-reply]\n${prompt}`,
  project: { id: 'local-chat', name: 'Local chat' },
})

/**
 * The text of a chat comes from the cloud, and the answer goes back there: a shell, even a read-only one, would let it
 * read any file of this computer.
 */
const chatToolPlan = (folder: string): Omit<LocalRunnerExecutionPlan, 'compilation' | 'cleanup'> => ({
  nativeToolIds: [],
  nativeDeniedToolIds: [...LOCAL_NATIVE_TOOL_IDS],
  gatewayToolIds: [],
  args: ['mcp_servers={}', ...LOCAL_FEATURES.map((name) => `features.${name}=false`)].flatMap((set) => ['-c', set]),
  env: {},
  redactions: [folder],
})

/** Takes a structured answer as it is meant, and any other text as an answer that may not be the last word. */
export function normalizeLocalChatReplyResult(content: string): LocalChatReply {
  const answer = content.trim()
  const record = parseJsonLine(answer.replace(/^```(?:json)?\s*([\s\S]*?)\s*```$/, '$1'))
  const text = textOf(record?.['text']).trim()
  if (!text)
    return {
      text: answer || 'The local model returned an empty response.',
      objectiveMet: false,
      resolutionStatus: 'partial',
    }
  const status = STATUSES.find((known) => known === record?.['resolutionStatus']) ?? 'partial'
  const objectiveMet = status === 'done' && record?.['objectiveMet'] === true
  return { text, objectiveMet, resolutionStatus: status === 'done' && !objectiveMet ? 'partial' : status }
}
