import type { LocalRunnerProvider } from '../../../../../shared/runners.ts'
import { ampSessionPolicy } from './amp.ts'
import { claudeSessionPolicy } from './claude.ts'
import { copilotSessionPolicy } from './copilot.ts'
import { geminiSessionPolicy } from './gemini.ts'
import { openCodeSessionPolicy } from './opencode.ts'
import type { SessionPolicy, SessionPolicyInput } from './policy.ts'
import { qwenSessionPolicy } from './qwen.ts'

type PolicyMaker = (input: SessionPolicyInput) => SessionPolicy | Promise<SessionPolicy>

/**
 * How the runners that take a tool policy for one process are told which of their own tools and which mission tools they
 * may use; everything else is shut out.
 */
export const SESSION_POLICIES: Partial<Record<LocalRunnerProvider, PolicyMaker>> = {
  claude: claudeSessionPolicy,
  gemini: geminiSessionPolicy,
  opencode: openCodeSessionPolicy,
  qwen: qwenSessionPolicy,
  copilot: copilotSessionPolicy,
  amp: ampSessionPolicy,
}
