/*
 * Validates a tool compilation before it is used, and checks that it belongs to the selected
 * runner. The first step takes an unknown value and returns a typed one or throws at the first
 * rule broken; the provider check works on such a typed value. Both report through the same
 * helper, whose messages share one beginning.
 */
import { isLocalNativeToolId, type LocalRunnerProvider, type ToolCompilation } from '../../../../shared/runners.ts'
import { fingerprintSegment, unique } from './fingerprint.ts'

const FIDELITIES = ['exact', 'partial', 'unsupported']

/** Checks a compilation that came back from the cloud; its lists come out sorted. */
export function normalizeCompilation(value: unknown): ToolCompilation {
  // The cast checks nothing; it only lets each field be read as unknown. Null passes the `typeof`
  // test below but fails on the version.
  const given = value as Record<keyof ToolCompilation, unknown> | null
  if (typeof given !== 'object' || given?.version !== 3) fail('has an unsupported version.')
  if (!FIDELITIES.includes(given.fidelity as string)) fail('has an invalid fidelity.')
  if (!isText(given.policyHash, /^[0-9a-f]{64}$/)) fail('has an invalid policy hash.')
  if (!isText(given.providerFingerprint, /\S/)) fail('is missing a provider fingerprint.')
  if (!isText(given.adapter, /^[a-z0-9][a-z0-9._-]{0,119}$/)) fail('has an invalid adapter.')
  const nativeToolIds = canonicalStringArray(given.nativeToolIds, 'native tool ids')
  const gatewayToolIds = canonicalStringArray(given.gatewayToolIds, 'gateway tool ids')
  const toolIds = canonicalStringArray(given.toolIds, 'tool ids')
  if (!nativeToolIds.every(isLocalNativeToolId)) fail('contains an unknown native tool.')
  // Keeps the two lists disjoint: a native tool may be listed only as native.
  if (gatewayToolIds.some(isLocalNativeToolId)) fail('exposes a native tool through the mission gateway.')
  if (!gatewayToolIds.every((id) => /^[a-z][a-z0-9_.:-]{0,159}$/.test(id))) fail('contains an invalid gateway tool.')
  // All three lists are sorted and free of duplicates by now, so comparing their JSON compares the
  // sets. Native `repo.read` and gateway `cards.get` require exactly `["cards.get","repo.read"]`,
  // in whatever order they arrived.
  if (JSON.stringify(toolIds) !== JSON.stringify(unique([...nativeToolIds, ...gatewayToolIds])))
    fail('is not a canonical union of native and gateway tools.')
  if (given.fidelity === 'unsupported' && toolIds.length)
    throw new Error('Unsupported local runner compilation cannot expose tools.')
  const controls = canonicalStringArray(given.controls, 'controls')
  const limitations = canonicalStringArray(given.limitations, 'limitations')
  // Fields not replaced here are passed on as given, including any that the checks above do not
  // name.
  return { ...(given as ToolCompilation), nativeToolIds, gatewayToolIds, toolIds, controls, limitations }
}

/**
 * The declared `never` lets the compiler narrow types after each check.
 */
function fail(what: string): never {
  throw new Error(`Mission tool compilation ${what}`)
}

const isText = (value: unknown, form: RegExp) => typeof value === 'string' && form.test(value)

/**
 * An empty list is valid, a missing one is not. Items with outer spaces are refused, not trimmed,
 * while duplicates are merged silently.
 */
function canonicalStringArray(value: unknown, field: string): string[] {
  const isCanonical = (item: unknown) => typeof item === 'string' && item !== '' && item === item.trim()
  if (!Array.isArray(value) || !value.every(isCanonical)) fail(`has invalid ${field}.`)
  return unique(value as string[])
}

/**
 * The provider is the fingerprint's first part, before the first colon; `fingerprintSegment` turns
 * colons inside a part into hyphens, so the split is unambiguous.
 */
export function assertCompilationProvider(compilation: ToolCompilation, provider: LocalRunnerProvider) {
  if (fingerprintSegment(compilation.providerFingerprint.split(':')[0]) !== provider)
    fail('provider does not match the selected local runner.')
  // The hyphen matters: `codex-cli-v4` fits `codex`, but a longer name that merely begins so does
  // not.
  if (!compilation.adapter.startsWith(`${provider}-`)) fail('adapter does not match the selected local runner.')
}
