import { useEffect, useEffectEvent, useState } from 'react'
import { useNotifications } from '../../../contexts/notifications.tsx'
import { safeErrorMessage } from '../../../core/errors.ts'
import { useText } from '../../../core/i18n.ts'
import { BLANK, type PipelineContent } from './content.ts'
import type { DraftOwner } from './drafts.ts'
import { createEditing, type Editing } from './editing.ts'
import { discardPipelineDrafts, openPipeline, type OpenedPipeline } from './opening.ts'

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
  blank?: PipelineContent
  /** Makes the new ones of a board its own. */
  scopeId?: string
  canEdit: boolean
  /** A draft that nobody has published over is simply gone on with. */
  resumes?: boolean
}

/** Opens a workflow, asks about an old draft, and keeps what is edited for as long as it is shown. */
export function usePipelineEditing(options: Options) {
  const { orgSlug, wsSlug, target, blank = BLANK, scopeId, canEdit, resumes = false } = options
  const t = useText()
  const { addNotification } = useNotifications()
  const [attempt, setAttempt] = useState(0)
  /** What came of opening it, and for what it was opened. */
  const [opened, setOpened] = useState<{ key: string; phase: Phase } | null>(null)
  const key = JSON.stringify([orgSlug, wsSlug, target, canEdit, attempt])
  if (target === null && opened) setOpened(null)
  // What has just been published for the first time is open already when its place comes to name it.
  const isOpen = opened?.phase.name === 'editing' && opened.phase.editing.get().pipeline?.id === target
  const phase: Phase =
    target === null ? { name: 'closed' } : opened && (isOpen || opened.key === key) ? opened.phase : { name: 'opening' }
  const editing = phase.name === 'editing' ? phase.editing : null

  const enter = ({ owner, pipeline, base }: OpenedPipeline, draft: OpenedPipeline['draft']) => {
    const content = draft?.content ?? base
    const saved = draft?.source === 'local' ? base : content
    const started = createEditing({ owner, pipeline, base, content, saved })
    setOpened({ key, phase: { name: 'editing', editing: started } })
  }
  const read = useEffectEvent(() => {
    const owner: DraftOwner = { orgSlug, wsSlug, pipelineId: target === 'new' ? null : target, scopeId }
    return target === null || isOpen ? null : openPipeline(owner, blank, canEdit)
  })
  const take = useEffectEvent((found: OpenedPipeline) => {
    if (found.draft && !(resumes && found.isDraftNewer)) setOpened({ key, phase: { name: 'asking', opened: found } })
    else enter(found, found.draft)
  })
  useEffect(() => {
    let isLeft = false
    void read()?.then(
      (found) => isLeft || take(found),
      (error: unknown) => isLeft || setOpened({ key, phase: { name: 'failed', error } }),
    )
    return () => {
      isLeft = true
    }
  }, [key])

  useEffect(() => (canEdit ? editing?.guard() : undefined), [editing, canEdit])

  // One warning for as long as drafts don't arrive, not one a pause.
  const warn = useEffectEvent((error: unknown) =>
    addNotification({ type: 'warning', message: safeErrorMessage(error, t('pipelines.scope.draftSaveFailed')) }),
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
