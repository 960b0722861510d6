/*
 * Checks, field by field, whether an unknown value is a complete policy, by combining small
 * predicates. FIELDS and INHERITANCE hold one check for each field, and passes runs such a table
 * over an object. Nothing is converted or filled in: the answer is only true or false.
 */
import type { ToolAccessPolicy } from './records.ts'

type Check = (value: unknown) => boolean

const isText: Check = (value) => typeof value === 'string'
const isTexts: Check = (value) => Array.isArray(value) && value.every(isText)
const oneOf =
  (...values: string[]): Check =>
  (value) =>
    isText(value) && values.includes(value as string)
/**
 * Arrays are refused explicitly, since typeof calls them objects too. An empty map passes.
 */
const mapOf =
  (check: Check): Check =>
  (value) =>
    typeof value === 'object' && value !== null && !Array.isArray(value) && Object.values(value).every(check)

const INHERITANCE: Record<keyof ToolAccessPolicy['inheritance'], Check> = {
  safeNewTools: oneOf('allow', 'review', 'deny'),
  sensitiveNewTools: oneOf('ask', 'review', 'deny'),
  degradedTools: oneOf('review', 'deny'),
}

/**
 * A missing field reaches its check as undefined, which none of the checks here accepts, so the
 * whole value fails.
 */
const passes = (checks: Record<string, Check>, value: unknown) =>
  typeof value === 'object' &&
  value !== null &&
  Object.entries(checks).every(([name, check]) => check((value as Record<string, unknown>)[name]))

const FIELDS: Record<keyof ToolAccessPolicy, Check> = {
  version: (value) => value === 1,
  mode: oneOf('none', 'managed', 'all', 'custom'),
  capabilityLevels: mapOf(oneOf('none', 'read', 'act')),
  decisions: mapOf(oneOf('allow', 'ask', 'deny')),
  inheritance: (value) => passes(INHERITANCE, value),
  acceptedPartialFingerprints: mapOf(isTexts),
  trustedPartialRunnerUpdates: mapOf(mapOf(isText)),
  reviewedToolSignatures: mapOf(isText),
  knownToolIds: isTexts,
  catalogRevision: isText,
}

/** Whether this is a whole policy in which every word is known: one that isn't would be read in somebody's favour. */
export const isToolAccessPolicy = (value: unknown): value is ToolAccessPolicy => passes(FIELDS, value)
