import { useEffect, useEffectEvent, useLayoutEffect, useState } from 'react'
import { PipelineGoneError } from '../../../api/errors.ts'
import { useNotifications } from '../../../contexts/notifications.tsx'
import { safeErrorMessage } from '../../../core/errors.ts'
import { useText } from '../../../core/i18n.ts'
import { expectNothing } from '../../../ui/behaviour/expect-field.ts'
import { BLANK, isSameContent, type PipelineEditorState } from './content.ts'
import type { DraftOwner } from './drafts.ts'
import { createEditing, type Editing, type EditingState } from './editing.ts'
import { discardPipelineDrafts, openPipeline, type OpenedPipeline } from './opening.ts'
import { recentEditing, rememberEditing } from './recent.ts'

type Phase =
  | { name: 'closed' }
  | { name: 'opening' }
  | { name: 'failed'; error: unknown }
  /** There is a draft, and the person has to say what becomes of it. */
  | { name: 'asking'; opened: OpenedPipeline }
  | { name: 'editing'; editing: Editing }

interface Options {
  orgSlug: string
  wsSlug: string
  /** The id of the workflow, `new` for one that is being made, or null for none. */
  target: string | null
  /** What a new one begins with. */
  blank?: PipelineEditorState
  /** What the AI has made of a new one. A step back leads to the blank one. */
  proposal?: PipelineEditorState
  /** Makes the new ones of a board its own. */
  scopeId?: string
  canEdit: boolean
  /** A draft that nobody has published over is simply gone on with. */
  resumes?: boolean
}

/**
 * Whether what is shown since a moment ago holds, now that the cloud has been read. Whoever has gone on with it keeps it in
 * any case: publishing asks if somebody else was there.
 */
function isCurrent(editing: Editing, shown: EditingState, { pipeline, base, draft }: OpenedPipeline): boolean {
  const now = editing.get()
  const hasGoneOn = now.isPublishing || now.pipeline !== shown.pipeline || now.content !== shown.content
  const isSame = now.pipeline?.updatedAt === pipeline?.updatedAt && isSameContent(now.content, draft?.content ?? base)
  return hasGoneOn || isSame
}

/** Opens a workflow, asks about an old draft, and keeps what is edited for as long as it is shown. */
export function usePipelineEditing(options: Options) {
  const { orgSlug, wsSlug, target, blank = BLANK, proposal, scopeId, canEdit, resumes = false } = options
  const t = useText()
  const { addNotification } = useNotifications()
  const [attempt, setAttempt] = useState(0)
  /** What came of opening it, for what it was opened, and whether drafts were looked for. */
  const [opened, setOpened] = useState<{ key: string; phase: Phase; hasDrafts: boolean } | null>(null)
  const key = JSON.stringify([orgSlug, wsSlug, target, canEdit, attempt])
  if (target === null && opened) setOpened(null)
  // What has just been published for the first time is open already when its place comes to name it.
  const isOpen =
    opened?.phase.name === 'editing' &&
    (opened.hasDrafts || !canEdit) &&
    opened.phase.editing.get().pipeline?.id === target
  const show = (next: Phase) => setOpened({ key, hasDrafts: canEdit, phase: next })
  const phase: Phase =
    target === null ? { name: 'closed' } : opened && (isOpen || opened.key === key) ? opened.phase : { name: 'opening' }
  const editing = phase.name === 'editing' ? phase.editing : null

  const enter = ({ owner, pipeline, base, draftBase }: OpenedPipeline, draft: OpenedPipeline['draft']) => {
    const content = draft?.content ?? base
    const saved = draft?.source === 'local' ? base : content
    const started = createEditing({ owner, pipeline, base: draft ? draftBase : base, content, saved })
    if (target === 'new' && proposal) {
      const apply = () => {
        started.rearrange(() => proposal)
        started.saveDraft()
        addNotification({ type: 'success', message: t('pipelines.aiWizard.applied') })
      }
      if (!draft) apply()
      // Whoever would rather go on with what was half made has waited for the AI all the same.
      else {
        const action = { label: t('pipelines.aiWizard.apply'), onAction: apply }
        addNotification({ type: 'info', message: t('pipelines.aiWizard.setAside'), action })
      }
    }
    show({ name: 'editing', editing: started })
  }
  const take = (found: OpenedPipeline) => {
    // Only a new workflow's name is waited for.
    if (found.draft) expectNothing()
    if (found.draft && !(resumes && found.isDraftNewer && found.isBaseKnown)) show({ name: 'asking', opened: found })
    else enter(found, found.draft)
  }
  const open = useEffectEvent(async (isLeft: () => boolean) => {
    if (target === null || isOpen) return
    const owner: DraftOwner = { orgSlug, wsSlug, pipelineId: target === 'new' ? null : target, scopeId }
    const recent = recentEditing(owner)
    const shown = recent?.get()
    // Where an old draft is asked about, it can't be shown before the answer.
    const isShown = recent && shown && (resumes || !shown.hasUnsavedChanges)
    if (isShown) show({ name: 'editing', editing: recent })
    try {
      const found = await openPipeline(owner, blank, canEdit)
      if (isLeft() || (isShown && isCurrent(recent, shown, found))) return
      recent?.letGo()
      take(found)
    } catch (error) {
      if (isLeft()) return
      // Nobody goes on with what was deleted meanwhile, unless there are words of theirs in it.
      const isGone = error instanceof PipelineGoneError && !recent?.get().hasUnsavedChanges
      if (isGone) recent?.letGo()
      if (isShown && !isGone)
        addNotification({ type: 'warning', message: safeErrorMessage(error, t('pipelines.api.fetchError')) })
      else show({ name: 'failed', error })
    }
  })
  // Before anything is drawn: a workflow that was left a moment ago is there without a wait.
  useLayoutEffect(() => {
    let isLeft = false
    // oxlint-disable-next-line react/set-state-in-effect -- what is remembered shows with the first picture
    void open(() => isLeft)
    return () => {
      isLeft = true
    }
  }, [key])

  useEffect(() => {
    if (!editing) return
    const leave = canEdit ? editing.guard() : undefined
    return () => {
      leave?.()
      rememberEditing(editing)
    }
  }, [editing, canEdit])

  // One warning for as long as drafts don't arrive, not one a pause.
  const warn = useEffectEvent((error: unknown) =>
    addNotification({
      type: 'warning',
      message:
        error instanceof PipelineGoneError
          ? t('pipelines.editor.deletedMeanwhile')
          : safeErrorMessage(error, t('pipelines.scope.draftSaveFailed')),
    }),
  )
  useEffect(() => {
    let hadError = false
    return editing?.subscribe(() => {
      const { draftError, isDraftSaving } = editing.get()
      if (draftError !== null && !hadError) warn(draftError)
      if (!isDraftSaving) hadError = draftError !== null
    })
  }, [editing])

  return {
    phase,
    /** Tells one opened workflow from the next; a first publication keeps it. */
    opening: opened?.key,
    /** Opens it again, after a failure. */
    retry: () => setAttempt((count) => count + 1),
    answer(goesOn: boolean) {
      if (phase.name !== 'asking') return
      if (!goesOn) void discardPipelineDrafts(phase.opened.owner)
      enter(phase.opened, goesOn ? phase.opened.draft : null)
    },
  }
}
