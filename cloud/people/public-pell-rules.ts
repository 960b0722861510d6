/*
 * Checks what administrators change about the assistant before it is stored. checkPellConfig
 * throws a Refusal at the first value that breaks a rule and returns nothing otherwise; fields
 * left out of the change are not checked. checkPellAddress does the same for a single link.
 */
import type { PellConfigUpdate } from '../../renderer/api/admin-pell.ts'
import { WEBSITE_ORIGIN } from '../../shared/addresses.ts'
import { Refusal } from '../server/api.ts'
import type { Cloud } from '../server/cloud.ts'
import { modelCatalog } from './model-catalog.ts'
import { pellConfig } from './public-pell.ts'

/** Between what the numbers of the configuration may lie. A budget is real money. */
const BOUNDS = {
  dailyBudgetMicroEur: [10_000, 100_000_000],
  eurPerUsdMicros: [100_000, 2_000_000],
  safetyMarginBps: [0, 10_000],
  initialBurstPercent: [0, 100],
  inputMicroUsdPerMillion: [1000, Infinity],
  outputMicroUsdPerMillion: [1000, Infinity],
  maxInputChars: [1, Infinity],
  maxOutputTokens: [1, Infinity],
  maxMessagesPerConversation: [1, Infinity],
} as const
export const PELL_NUMBERS = Object.keys(BOUNDS) as (keyof typeof BOUNDS)[]

const DISCORD_HOSTS = ['discord.com', 'discord.gg']

const refuse = (message: string) => new Refusal(400, 'INVALID_REQUEST_BODY', message)
const addressOf = (text: string) => (URL.canParse(text) ? new URL(text) : null)

export function checkPellConfig(cloud: Cloud, change: PellConfigUpdate) {
  for (const name of PELL_NUMBERS) {
    const [least, most] = BOUNDS[name]
    const value = change[name]
    // Both bounds are included: a dailyBudgetMicroEur of 10_000 passes, 9_999 doesn't.
    // Number.isInteger also stops NaN and Infinity where there is no upper bound.
    if (value !== undefined && !(Number.isInteger(value) && value >= least && value <= most))
      throw refuse(`${name} is out of bounds.`)
  }
  for (const origin of change.allowedOrigins ?? []) {
    const address = addressOf(origin)
    const isSafe = address?.protocol === 'https:' || address?.hostname === 'localhost'
    if (!isSafe || address?.origin !== origin) throw refuse(`${origin} is no origin.`)
  }
  const { model } = change
  const isOffered = ({ modelId, provider, kind, status }: ReturnType<ReturnType<typeof modelCatalog>['all']>[number]) =>
    modelId === model && provider === 'openai' && kind === 'text' && status === 'approved'
  // The model in use passes even if it is no longer approved, so that the other settings can still
  // be saved along with it.
  if (model !== undefined && model !== pellConfig(cloud).all()[0]?.model && !modelCatalog(cloud).all().some(isOffered))
    throw refuse('This model is not approved.')
}

/** The assistant sends visitors to the own website or to Discord, and nowhere else. */
export function checkPellAddress(url: unknown) {
  if (url === undefined) return
  const address = typeof url === 'string' ? addressOf(url) : null
  const isKnown = address?.origin === WEBSITE_ORIGIN || DISCORD_HOSTS.includes(address?.hostname ?? '')
  if (address?.protocol !== 'https:' || !isKnown) throw refuse('The address leads elsewhere.')
}
