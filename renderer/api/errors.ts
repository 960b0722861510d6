import { textFor as text } from '../core/i18n.ts'

/** The e-mail address has no account yet, or an unconfirmed one: an invitation is the way in. */
export class MemberNeedsInvitationError extends Error {
  override readonly name = 'MemberNeedsInvitationError'
  readonly code: 'USER_NOT_FOUND' | 'MEMBER_EMAIL_NOT_VERIFIED'
  constructor(code: MemberNeedsInvitationError['code']) {
    super(text(code === 'USER_NOT_FOUND' ? 'api.error.userNotFound' : 'api.error.memberEmailNotVerified', code))
    this.code = code
  }
}

export const memberNeedsInvitation = ({ code }: Record<string, unknown>) =>
  code === 'USER_NOT_FOUND' || code === 'MEMBER_EMAIL_NOT_VERIFIED' ? new MemberNeedsInvitationError(code) : undefined

/** The project is gone, or closed to the person. */
export class ProjectUnavailableError extends Error {
  override readonly name = 'ProjectUnavailableError'
  constructor() {
    super(text('api.projects.notFound', 'NOT_FOUND'))
  }
}

/** Somebody has deleted the card. */
export class CardGoneError extends Error {
  override readonly name = 'CardGoneError'
  readonly status = 404
  constructor() {
    super(text('api.error.cardGone', 'CARD_NOT_FOUND'))
  }
}

/** The cloud has read a call, and said no. After any other failure it may have done what was asked. */
export class RefusedError extends Error {
  readonly status: number
  constructor(message: string, status: number) {
    super(message)
    this.status = status
  }
}

/** Somebody else changed the card's description meanwhile. */
export class CardDescriptionConflictError extends Error {
  override readonly name = 'CardDescriptionConflictError'
  readonly status = 409
  readonly currentDescription: string | null
  constructor(currentDescription: string | null) {
    super(text('api.error.cardDescriptionConflict', 'CARD_DESCRIPTION_CONFLICT'))
    this.currentDescription = currentDescription
  }
}

/** Somebody else saved a newer revision of the document. */
export class DocumentContentConflictError extends Error {
  override readonly name = 'DocumentContentConflictError'
  readonly status = 409
  readonly currentRevision: number | null
  readonly updatedById: string | null
  constructor(currentRevision: number | null, updatedById: string | null) {
    super(text('api.error.documentContentConflict', 'DOCUMENT_CONTENT_CONFLICT'))
    this.currentRevision = currentRevision
    this.updatedById = updatedById
  }
}

export interface PipelineIssue {
  stepIndex: number
  field: string
  message: string
}

/** The pipeline draft cannot be published as it is. */
export class PipelineValidationError extends Error {
  override readonly name = 'PipelineValidationError'
  readonly issues: PipelineIssue[]
  constructor(message: string, issues: PipelineIssue[]) {
    super(message)
    this.issues = issues
  }
}

/** Somebody has deleted the workflow. */
export class PipelineGoneError extends Error {
  override readonly name = 'PipelineGoneError'
}

export class PipelineRunNotFoundError extends Error {
  override readonly name = 'PipelineRunNotFoundError'
  constructor() {
    super('Pipeline run not found')
  }
}

export class McpOAuthApiError extends Error {
  override readonly name = 'McpOAuthApiError'
  readonly status: number
  constructor(message: string, status: number) {
    super(message)
    this.status = status
  }
}
