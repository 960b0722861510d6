import { text } from '../core/i18n.ts'
import { callJson, fetchFile, workspaceApiPath, query } from './client.ts'
import { fillParts } from './plain-parts.ts'
import { soundRows } from './sound-replies.ts'

export interface DelegationLocation {
  orgSlug: string
  wsSlug: string
}

export type DelegationKind =
  | 'question'
  | 'blocker'
  | 'proposal'
  | 'pipeline_approval'
  | 'document_review'
  | 'project_question'
  | 'milestone'
  | 'human_contribution'
  | 'correction'

/** A decision that the cloud has kept, although the work could not go on with it. */
export type DelegationRecovery =
  | { type: 'answer'; answer: string }
  | { type: 'correction'; requestKey: string; note: string }

/** Something that agents or automations wait for. */
export interface DelegationItem {
  /** A prefix that tells where it comes from, a colon and a UUID. */
  id: string
  kind: DelegationKind
  /** What stands behind it: an attention, a proposal, a pipeline run, a document, a question, a card, a delivery. */
  sourceId: string
  projectId: string
  projectName: string
  cardId?: string
  /** The agent that could not go on. */
  agentUserId?: string
  /** The orchestration run. */
  runId?: string
  title: string
  /** Markdown. */
  details?: string
  /** `no_available_agent`: nobody can take the card's work. */
  systemCode?: string
  choices?: string[]
  recovery?: DelegationRecovery
  createdAt: string
}

export type DeliveryOutcome = 'approved' | 'changes_requested'

export interface DeliveryFile {
  id: string
  name: string
  mimeType: string
  /** In bytes. */
  size: number
}
export interface DeliveryDocument {
  id: string
  title: string
  content: string
  /** `tiptap_json`, else markdown. */
  contentFormat: string
}

/** A version of an agent's work on a card. */
export interface DelegationDelivery {
  id: string
  cardId: string
  projectId: string
  projectName: string
  version: number
  createdAt: string
  /** The newest one of the card, when it is not this one. */
  latestDelivery?: DeliveryVersion
  canRequestCorrection: boolean
  /** Asked for and kept, but not carried out yet. */
  pendingCorrection?: { requestKey: string; note: string }
  /** Newest first. */
  feedback: { outcome: DeliveryOutcome; note: string; createdAt: string }[]
  snapshot: {
    title: string
    /** Markdown. */
    summary: string
    documents: DeliveryDocument[]
    files: DeliveryFile[]
    remainingWork: string[]
    captureWarnings: string[]
    /** `passed`, `failed`, `not_run` or `not_required`. */
    verification: { status: string; summary: string }
    /** The computer that did the work, unless the cloud did. */
    localHostName?: string
    filesChanged: string[]
    diffSummary?: string
  }
}

export interface DeliveryVersion {
  id: string
  version: number
}

export interface DelegationListPage {
  items: DelegationItem[]
  deliveries: DelegationDelivery[]
  /** For the next deliveries. */
  nextCursor: string | null
}

export interface DelegationPreferences {
  actionEmail: boolean
  digestEmail: boolean
  desktop: boolean
}

export interface DeliveryFeedbackRequest {
  /** The same for every try of one decision, so that it counts once. */
  requestKey: string
  outcome: DeliveryOutcome
  note: string
}

const SAVED = ['DELEGATION_ANSWER_SAVED', 'DELEGATION_CORRECTION_SAVED']

export class DelegationRequestError extends Error {
  override readonly name = 'DelegationRequestError'
  /** The cloud has kept the decision; only the work did not go on. */
  readonly decisionSaved: boolean
  readonly latestDelivery: DeliveryVersion | undefined
  constructor(message: string, code: unknown, latestDelivery?: DeliveryVersion) {
    super(message)
    this.decisionSaved = SAVED.includes(code as string)
    this.latestDelivery = latestDelivery
  }
}

function versionOf(value: unknown): DeliveryVersion | undefined {
  const { id, version } = (value ?? {}) as Record<keyof DeliveryVersion, unknown>
  return typeof id === 'string' && typeof version === 'number' ? { id, version } : undefined
}

const refusal = (body: Record<string, unknown>, _status: number, message: string) =>
  body['code'] === 'DELEGATION_NEWER_DELIVERY'
    ? new DelegationRequestError(text('delegation.newerDeliveryError'), body['code'], versionOf(body['latestDelivery']))
    : new DelegationRequestError(message, body['code'])

const REFUSED = { refusal, unreadable: 'Could not parse delegation error details' }

const read = <Reply>(address: string, signal?: AbortSignal) =>
  callJson<Reply>('GET', address, 'delegation.requestError', { ...REFUSED, signal })
const send = <Reply>(method: 'POST' | 'PATCH', address: string, json: object) =>
  callJson<Reply>(method, address, 'delegation.requestError', { ...REFUSED, json })

/** A snapshot is kept as it was taken: an older one knows fewer parts. */
const SNAPSHOT = { documents: [], files: [], remainingWork: [], captureWarnings: [], filesChanged: [] }
/** Without any snapshot there is nothing to judge. */
const DELIVERY = {
  records: ['snapshot'],
  lists: ['feedback?', ...Object.keys(SNAPSHOT).map((name) => `snapshot.${name}?`)],
  plain: { feedback: [] },
}
function filled(delivery: DelegationDelivery): DelegationDelivery {
  fillParts(delivery.snapshot, { ...SNAPSHOT, verification: { status: 'not_run', summary: '' } })
  return delivery
}

export async function listDelegation(
  { orgSlug, wsSlug }: DelegationLocation,
  cursor?: string | null,
  signal?: AbortSignal,
) {
  const page = await callJson<DelegationListPage>(
    'GET',
    workspaceApiPath(orgSlug, wsSlug)`/delegation` + query({ cursor }),
    'delegation.requestError',
    { ...REFUSED, signal, lists: ['items', 'deliveries'] },
  )
  return { ...page, deliveries: soundRows(page.deliveries, 'delegation.requestError', DELIVERY).map(filled) }
}

export const fetchDelegationDelivery = async (
  { orgSlug, wsSlug }: DelegationLocation,
  deliveryId: string,
  signal?: AbortSignal,
) =>
  filled(
    await callJson<DelegationDelivery>(
      'GET',
      workspaceApiPath(orgSlug, wsSlug)`/delegation/deliveries/${deliveryId}`,
      'delegation.requestError',
      { ...REFUSED, signal, ...DELIVERY },
    ),
  )

/** How many items wait, and those that may be announced. */
export const fetchDelegationCount = ({ orgSlug, wsSlug }: DelegationLocation, signal?: AbortSignal) =>
  read<{ count: number; items: { id: string }[] }>(workspaceApiPath(orgSlug, wsSlug)`/delegation/count`, signal)

export const fetchDelegationPreferences = ({ orgSlug, wsSlug }: DelegationLocation) =>
  read<DelegationPreferences>(workspaceApiPath(orgSlug, wsSlug)`/delegation/preferences`)

export const updateDelegationPreferences = (
  { orgSlug, wsSlug }: DelegationLocation,
  changes: Partial<DelegationPreferences>,
) => send<DelegationPreferences>('PATCH', workspaceApiPath(orgSlug, wsSlug)`/delegation/preferences`, changes)

/** With `relaunch`, the work goes on with the answer. */
export const answerDelegationAttention = (
  { orgSlug, wsSlug }: DelegationLocation,
  attentionId: string,
  answer: string,
  relaunch: boolean,
) =>
  send<object>('POST', workspaceApiPath(orgSlug, wsSlug)`/delegation/attentions/${attentionId}/answer`, {
    answer,
    relaunch,
  })

/** The status `pilot_required` says that only the project's pilot can have the work corrected. */
export const sendDeliveryFeedback = (
  { orgSlug, wsSlug }: DelegationLocation,
  deliveryId: string,
  decision: DeliveryFeedbackRequest,
) =>
  send<{ status?: string }>(
    'POST',
    workspaceApiPath(orgSlug, wsSlug)`/delegation/deliveries/${deliveryId}/feedback`,
    decision,
  )

export const fetchDeliveryFile = (
  { orgSlug, wsSlug }: DelegationLocation,
  deliveryId: string,
  fileId: string,
  signal?: AbortSignal,
) =>
  fetchFile(
    workspaceApiPath(orgSlug, wsSlug)`/delegation/deliveries/${deliveryId}/files/${fileId}`,
    'delegation.fileError',
    signal,
  )
