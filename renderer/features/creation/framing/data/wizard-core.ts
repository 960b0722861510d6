import { getProjectDraft, getProjectDraftStatus } from '../../../../api/project-drafts.ts'
import type { WizardFraming, NewDraft, ProjectDraft } from '../../../../api/project-drafts.ts'
import { safeErrorMessage } from '../../../../core/errors.ts'
import { text } from '../../../../core/i18n.ts'
import { createStore } from '../../../../core/store.ts'
import type { TextKey } from '../../../../core/texts.ts'
import type { NewToast } from '../../../../core/toasts.ts'
import { warnFailure } from '../../../../core/warnings.ts'
import { finishedBuild, followBuild, type Tray } from './builds.ts'
import { firstState, takeDraft, type WizardState } from './wizard-state.ts'

const POLL_MS = 2000
const LONGEST_PAUSE_MS = 15_000

export type Start =
  | { draft: ProjectDraft; isResumed?: boolean }
  /** There is no draft yet. */
  | { brief: WizardFraming }

export interface WizardHost {
  orgSlug: string
  wsSlug: string
  projectId: string | null
  tray: Tray
  tell(toast: NewToast): void
  /** Finds where the person was. */
  find(): Promise<Start>
  /** What a new draft gets beside the brief. */
  moreOfDraft(): Promise<Partial<NewDraft>>
  /** Gives a project that stands already the name that its brief has now. */
  nameProject?(name: string): Promise<void>
  /** Whether the roadmap is written as soon as everything is clear, without a click. */
  writesRoadmap: boolean
  /** Gets the brief as long as there is no draft, and null once it is one. */
  keepBrief?(brief: WizardFraming | null): void
}

interface Action {
  fallback: TextKey
  work(signal: AbortSignal): Promise<void>
  /** Tells by the draft that the cloud did it, although its answer got lost. */
  isDone?(draft: ProjectDraft, before: WizardState): boolean
  /** Where a failure is shown; in the line above the steps unless said. */
  failedAs?(message: string): Partial<WizardState>
}

/**
 * What the wizard knows of its draft, and the one thing that it does at a time. It stands outside of React, so that a
 * second click and a late answer meet what is so, not what was last drawn.
 */
export function createWizardCore(host: WizardHost) {
  const { orgSlug, wsSlug } = host
  const state = createStore<WizardState>(firstState(host.projectId))
  const change = (changes: Partial<WizardState>) => state.set((now) => ({ ...now, ...changes }))
  let life = new AbortController()
  let watching: ReturnType<typeof setTimeout> | undefined
  /** Is told whenever the step may be another one. */
  let onSettled = () => {}

  function apply(draft: ProjectDraft) {
    const next = takeDraft(state.get(), draft)
    const { name } = next.savedBrief!
    const place = { orgSlug, wsSlug, draftId: draft.id, projectId: next.projectId, name }
    const names = next.savedPhases.map(({ name }) => name)
    const isBuilt = draft.status === 'completed' && draft.projectId
    if (isBuilt) next.build = finishedBuild(isBuilt, names)
    else if (draft.status === 'generating')
      next.build = followBuild(place, host.tray, !state.get().build?.isInterrupted())
    else next.build = null
    state.set(next)
  }

  /**
   * Waits while the cloud works on the draft, and asks again however often it is out of reach. That is said only as long
   * as it is so.
   */
  function watch(pause = POLL_MS, isOutOfReach = false) {
    clearTimeout(watching)
    const { signal } = life
    const { draftId } = state.get()
    const isMeant = () => !signal.aborted && state.get().isProcessing && !state.get().isActing
    if (!draftId || !isMeant()) return
    const look = async () => {
      const { aiProcessing } = await getProjectDraftStatus(orgSlug, wsSlug, draftId)
      const draft = aiProcessing ? null : await getProjectDraft(orgSlug, wsSlug, draftId)
      if (!isMeant()) return
      if (isOutOfReach) change({ error: '' })
      if (draft) apply(draft)
      settle()
    }
    watching = setTimeout(() => {
      if (document.hidden) return watch(pause, isOutOfReach)
      look().catch((error: unknown) => {
        if (!isMeant()) return
        warnFailure('project draft polling', error)
        change({ error: safeErrorMessage(error, text('api.drafts.loadStatusFailed')) })
        watch(Math.min(pause * 2, LONGEST_PAUSE_MS), true)
      })
    }, pause)
  }

  function settle() {
    if (state.get().isProcessing) watch()
    else onSettled()
  }

  /** Without an answer only the draft says what the cloud has done. Gives the message that is left to show. */
  async function makeSure(message: string, before: WizardState, isDone: Action['isDone']) {
    const { draftId } = state.get()
    if (!draftId) return message
    const draft = await getProjectDraft(orgSlug, wsSlug, draftId).catch(() => null)
    if (life.signal.aborted) return ''
    if (!draft) {
      // Old questions must not be answered as if they were the new ones.
      change({ isProcessing: true })
      return message
    }
    if (!draft.aiProcessing && !isDone?.(draft, before)) return message
    apply(draft)
    return ''
  }

  /** Does one thing at a time: what comes in between is nothing. Says whether it was done. */
  async function act({ fallback, work, isDone, failedAs = (error) => ({ error }) }: Action) {
    const { signal } = life
    if (state.get().isActing || signal.aborted) return false
    clearTimeout(watching)
    change({ isActing: true, error: '', roadmapError: '' })
    const before = state.get()
    let message = ''
    try {
      await work(signal)
    } catch (error) {
      if (signal.aborted) return false
      warnFailure('project draft', error)
      message = await makeSure(safeErrorMessage(error, text(fallback)), before, isDone)
    }
    if (signal.aborted) return false
    change({ isActing: false, ...(message && failedAs(message)) })
    if (message) host.tell({ type: 'error', message })
    settle()
    return !message
  }

  async function load() {
    const { signal } = life
    change({ start: 'loading', startError: '' })
    try {
      const found = await host.find()
      if (signal.aborted) return
      if ('draft' in found) apply(found.draft)
      const isResumed = 'draft' in found && found.isResumed
      change({
        start: 'ready',
        ...('brief' in found && { brief: found.brief }),
        ...(isResumed && { resumed: { id: found.draft.id, updatedAt: found.draft.updatedAt } }),
      })
      settle()
    } catch (error) {
      if (signal.aborted) return
      warnFailure('project draft resume', error)
      const message = safeErrorMessage(error, text('api.drafts.loadDraftFailed'))
      change({ start: 'failed', startError: message })
      host.tell({ type: 'error', message })
    }
  }

  return {
    host,
    state,
    change,
    apply,
    act,
    load,
    whenSettled(listener: () => void) {
      onSettled = listener
    },
    /** Begins, until the returned function is called. */
    open() {
      life = new AbortController()
      void load()
      return () => {
        life.abort()
        clearTimeout(watching)
      }
    },
  }
}
