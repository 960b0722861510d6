import type { PellAssistantConfig, PellConfigUpdate } from '../../../api/admin-pell.ts'

/** The configuration as the cloud takes changes of it: one field each, so that two people can change two of them. */
export type PellSettings = Required<PellConfigUpdate>

export const settingsOf = (config: PellAssistantConfig): PellSettings => ({
  enabled: config.enabled,
  model: config.model,
  dailyBudgetMicroEur: Math.round(config.dailyBudgetEur * 1_000_000),
  eurPerUsdMicros: config.eurPerUsdMicros,
  safetyMarginBps: config.safetyMarginBps,
  initialBurstPercent: config.initialBurstPercent,
  maxInputChars: config.maxInputChars,
  maxOutputTokens: config.maxOutputTokens,
  maxMessagesPerConversation: config.maxMessagesPerConversation,
  inputMicroUsdPerMillion: config.inputMicroUsdPerMillion,
  outputMicroUsdPerMillion: config.outputMicroUsdPerMillion,
  systemPrompt: config.systemPrompt,
  welcomeFr: config.welcomeMessages?.fr ?? '',
  welcomeEn: config.welcomeMessages?.en ?? '',
  fallbackFr: config.fallbackMessages?.fr ?? '',
  fallbackEn: config.fallbackMessages?.en ?? '',
  allowedOrigins: config.allowedOrigins ?? [],
  heroCoreEnabled: config.heroCoreEnabled,
  heroCoreTooltipFr: config.heroCoreTooltipMessages?.fr ?? '',
  heroCoreTooltipEn: config.heroCoreTooltipMessages?.en ?? '',
  fairyIntroEnabled: config.fairyIntroEnabled,
})

/** The settings that are numbers, each with its label, how many of its units the form shows as one, and its bounds. */
export const BUDGET_FIELDS = [
  ['dailyBudgetMicroEur', 'budgetEur', 1_000_000, { min: 0.01, max: 100, step: 0.1 }],
  ['eurPerUsdMicros', 'exchange', 1_000_000, { min: 0.1, max: 2, step: 0.001 }],
  ['safetyMarginBps', 'margin', 100, { min: 0, max: 100 }],
  ['initialBurstPercent', 'burst', 1, { min: 0, max: 100, isWhole: true }],
  ['inputMicroUsdPerMillion', 'inputPrice', 1_000_000, { min: 0.001, step: 0.01 }],
  ['outputMicroUsdPerMillion', 'outputPrice', 1_000_000, { min: 0.001, step: 0.01 }],
] as const
const COUNT = { min: 1, isWhole: true } as const
export const LIMIT_FIELDS = [
  ['maxInputChars', 'inputLimit', 1, COUNT],
  ['maxOutputTokens', 'outputLimit', 1, COUNT],
  ['maxMessagesPerConversation', 'conversationLimit', 1, COUNT],
] as const

/** What people call a setting: the end of the key of its text. */
export const SETTING_LABELS = {
  ...(Object.fromEntries([...BUDGET_FIELDS, ...LIMIT_FIELDS].map(([name, label]) => [name, label])) as Record<
    (typeof BUDGET_FIELDS | typeof LIMIT_FIELDS)[number][0],
    (typeof BUDGET_FIELDS | typeof LIMIT_FIELDS)[number][1]
  >),
  enabled: 'availability',
  model: 'model',
  systemPrompt: 'prompt',
  welcomeFr: 'welcomeFr',
  welcomeEn: 'welcomeEn',
  fallbackFr: 'fallbackFr',
  fallbackEn: 'fallbackEn',
  allowedOrigins: 'origins',
  heroCoreEnabled: 'heroCoreEntry',
  heroCoreTooltipFr: 'heroCoreHintFr',
  heroCoreTooltipEn: 'heroCoreHintEn',
  fairyIntroEnabled: 'fairyIntroEntry',
} as const satisfies Record<keyof PellSettings, string>

/** Where a website is, without a page of it: `https://example.com/` is cut to its origin. */
export function cleanOrigin(typed: string) {
  const text = typed.trim()
  if (!URL.canParse(text)) return text
  const { origin, href } = new URL(text)
  return href === `${origin}/` ? origin : text
}
export function isOrigin(text: string) {
  if (!URL.canParse(text)) return false
  const { origin, protocol, hostname } = new URL(text)
  return origin === text && (protocol === 'https:' || hostname === 'localhost')
}
