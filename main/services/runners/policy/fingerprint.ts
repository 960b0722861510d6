import { createHash } from 'node:crypto'
import { stat } from 'node:fs/promises'
import type { RuntimeCanary, ToolFidelity } from '../../../../shared/runners.ts'
import { readPieces } from '../../../programs/read-pieces.ts'

/** Stands for the executable of a runner that is reached by address. */
export const LOCAL_API_PATH = '[local-api]'
export const NO_EVIDENCE = 'unavailable'

/** What a fingerprint binds: a change of any of it gives another one. */
export interface ProviderFingerprintProof {
  adapter: string
  controls: string[]
  canary?: unknown
  fidelity?: ToolFidelity
  supportedToolIds?: string[]
  limitations?: string[]
  evidenceDigest?: string
}

const NO_PROOF: ProviderFingerprintProof = { adapter: 'unknown', controls: [] }

export const sha256 = (text: string) => createHash('sha256').update(text).digest('hex')

/** The texts that are not blank, once each, by their character codes: the cloud sorts the same lists the same way. */
export const unique = (list: Iterable<string>) => [...new Set(list)].filter((text) => text.trim()).sort()

/** The cloud computes the same signature: the order of the keys counts. */
function canarySignature({ allowedCall, catalog, deniedCall, noneWithoutPrompt }: Omit<RuntimeCanary, 'signature'>) {
  return sha256(JSON.stringify({ allowedCall, catalog, deniedCall, noneWithoutPrompt }))
}

/** Takes over only facts that are exactly true, and never a signature. */
export function normalizedCanary(value: unknown): RuntimeCanary {
  const given = (value ?? {}) as Partial<Record<keyof RuntimeCanary, unknown>>
  const facts = {
    catalog: given.catalog === true,
    allowedCall: given.allowedCall === true,
    deniedCall: given.deniedCall === true,
    noneWithoutPrompt: given.noneWithoutPrompt === true,
  }
  return { ...facts, signature: canarySignature(facts) }
}

export function fingerprintSegment(value: string | undefined): string {
  const segment = (value ?? '')
    .trim()
    .toLowerCase()
    .replace(/[^a-z0-9._-]+/g, '-')
    .replace(/^-+|-+$/g, '')
    .slice(0, 120)
  return segment || 'unknown'
}

/** The order of the keys is part of the signature, here and in the canary. */
export function controlsSignature(proof: ProviderFingerprintProof): string {
  const { catalog, allowedCall, deniedCall, noneWithoutPrompt, signature } = normalizedCanary(proof.canary)
  const digest = proof.evidenceDigest ?? ''
  return sha256(
    JSON.stringify({
      adapter: fingerprintSegment(proof.adapter),
      canary: { allowedCall, catalog, deniedCall, noneWithoutPrompt, signature },
      controls: unique(proof.controls),
      evidenceDigest: /^[0-9a-f]{16,128}$/i.test(digest) ? digest.toLowerCase() : NO_EVIDENCE,
      fidelity: proof.fidelity ?? 'unsupported',
      limitations: unique(proof.limitations ?? []),
      supportedToolIds: unique(proof.supportedToolIds ?? []),
    }),
  )
}

/** Names the installed runner, this program's version and what the runner was proven to do, in one text. */
export function providerFingerprint(
  provider: string,
  version: string | undefined,
  desktopVersion: string | undefined,
  proof = NO_PROOF,
): string {
  return [
    fingerprintSegment(provider),
    fingerprintSegment(version),
    `desktop-${fingerprintSegment(desktopVersion)}`,
    `adapter-${fingerprintSegment(proof.adapter)}`,
    `controls-${controlsSignature(proof).slice(0, 32)}`,
  ].join(':')
}

const digests = new Map<string, { stamp: string; digest: Promise<string> }>()

/**
 * The SHA-256 of an executable. Runners weigh hundreds of megabytes and are asked about every few seconds, so a file is
 * read again only when the system says that it changed.
 */
export async function runnerBinaryEvidenceDigest(file: string): Promise<string> {
  if (!file || file === LOCAL_API_PATH) return NO_EVIDENCE
  try {
    const { ino, size, mtimeNs, ctimeNs } = await stat(file, { bigint: true })
    const stamp = [ino, size, mtimeNs, ctimeNs].join(':')
    const known = digests.get(file)
    if (known?.stamp === stamp) return await known.digest
    const digest = digestOf(file)
    digests.set(file, { stamp, digest })
    return await digest
  } catch {
    digests.delete(file)
    return NO_EVIDENCE
  }
}

async function digestOf(file: string) {
  const hash = createHash('sha256')
  await readPieces(file, 0, (piece) => hash.update(piece))
  return hash.digest('hex')
}
