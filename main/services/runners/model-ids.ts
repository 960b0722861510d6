/*
 * Checks the form of model ids, turns them into readable names and holds a description for each
 * reasoning effort.
 */
import type { ReasoningEffort } from '../../../shared/runners.ts'

/**
 * One to 120 characters, the first a letter or digit, so an id cannot begin with a hyphen.
 */
const MODEL_ID = /^[A-Za-z0-9][A-Za-z0-9._:/+[\]-]{0,119}$/
const CAPITALS = /^(?:ai|api|cli|gpt|llm|mcp|ui)$/i

export const EFFORT_TEXTS: Record<ReasoningEffort, string> = {
  low: 'Fast responses with lighter reasoning.',
  medium: 'Balanced speed and reasoning depth.',
  high: 'Greater reasoning depth for complex tasks.',
  xhigh: 'Maximum reasoning depth for demanding tasks.',
}

export const isModelId = (value: unknown): value is string => typeof value === 'string' && MODEL_ID.test(value)

/** The words of a model's id as people read them, those in capitals that are written so. */
export function modelDisplayName(id: string, capitals = CAPITALS): string {
  // Dropping empty pieces guarantees that each word has a first character below.
  const words = id.split(/[._:/+-]+/).filter(Boolean)
  const named = words.map((word) => (capitals.test(word) ? word.toUpperCase() : word[0]!.toUpperCase() + word.slice(1)))
  // `gpt-5-mini` becomes `GPT 5 Mini` and then `GPT-5 Mini`.
  return named.join(' ').replace(/\bGPT +(?=\d)/g, 'GPT-')
}
