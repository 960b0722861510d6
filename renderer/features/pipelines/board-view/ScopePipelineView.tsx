/*
 * Reads from the view's settings which workflow is linked, hands it to `usePipelineEditing` and
 * draws one screen for each phase that comes back. Linking and publishing both end in `bind`,
 * which writes the workflow's id into the view's settings. A publication goes from `save` to
 * `showPublished`, or to the overtaken dialog, which can call `save` again with consent. Without
 * `updateView` the view can't be linked to another workflow, so the chooser is left out.
 */
import { Workflow } from 'lucide-react'
import { useState } from 'react'
import { PipelineGoneError } from '../../../api/errors.ts'
import { useNotifications } from '../../../contexts/notifications.tsx'
import { usePermissions } from '../../../contexts/permissions.ts'
import { safeErrorMessage } from '../../../core/errors.ts'
import type { Slots } from '../../../core/features.ts'
import { useText } from '../../../core/i18n.ts'
import { expectField } from '../../../ui/behaviour/expect-field.ts'
import { Button } from '../../../ui/Button.tsx'
import { PaneEmpty, PaneFailed } from '../../../ui/layout/PaneState.tsx'
import { Spinner } from '../../../ui/Spinner.tsx'
import { useScopeOperations } from '../../projects/public.ts'
import { OvertakenDialog, PipelineDifferences } from '../editor/OvertakenDialog.tsx'
import { PipelineEditor } from '../editor/PipelineEditor.tsx'
import { BLANK } from '../state/content.ts'
import type { Editing } from '../state/editing.ts'
import { usePipelineEditing } from '../state/usePipelineEditing.ts'
import { ChoosePipeline } from './ChoosePipeline.tsx'

type Props = Slots['projectPipeline']

/** The workflow that a view of a board shows, and what becomes of it. */
export default function ScopePipelineView({ orgSlug, wsSlug, projectId, scopeId, view }: Props) {
  const t = useText()
  const { can } = usePermissions()
  const { updateView } = useScopeOperations()
  const { addNotification } = useNotifications()
  const [isCreating, setCreating] = useState(false)
  // Holds the editing itself instead of a flag: the dialog opens when it is the one on screen, so
  // a leftover from an earlier workflow opens nothing.
  const [overtaken, setOvertaken] = useState<Editing | null>(null)
  const { pipelineId: linkedId } = view.settings
  // Settings may hold anything under this key. What isn't a string, or is blank, counts as no
  // link: `'  '` gives null, `' a1 '` gives `'a1'`.
  const bound = (typeof linkedId === 'string' && linkedId.trim()) || null
  // An existing workflow asks for the right to update. A new one, or a view without a link, asks
  // for the right to create.
  const canEdit = can(bound && !isCreating ? 'pipeline.update' : 'pipeline.create')
  // While creating, the target is `new` even if the view already has a link. A new workflow starts
  // with the view's name, or a default if that is blank, and may be used on this board alone.
  const { phase, retry, answer } = usePipelineEditing({
    orgSlug,
    wsSlug,
    scopeId,
    canEdit,
    target: isCreating ? 'new' : bound,
    blank: {
      ...BLANK,
      name: view.name?.trim() || t('pipelines.defaultNewName'),
      availabilityMode: 'scopes',
      scopeIds: [scopeId],
    },
    resumes: true,
  })

  // Writes nothing if the view already shows this workflow, as after an ordinary save. The other
  // settings are copied along, because `settings` is passed as a whole. Failures go on to the
  // caller, and each caller words them differently.
  const bind = async (pipelineId: string) => {
    if (pipelineId !== bound) await updateView?.(view, { settings: { ...view.settings, pipelineId } })
  }
  const fail = (error: unknown, fallback: 'pipelines.scope.saveFailed' | 'pipelines.scope.linkFailed') =>
    addNotification({ type: 'error', message: safeErrorMessage(error, t(fallback)) })
  // Catches its own errors, as `ChoosePipeline` counts on `onLink` to resolve.
  const link = async (pipelineId: string) => {
    try {
      await bind(pipelineId)
      addNotification({ type: 'success', message: t('pipelines.scope.linked') })
    } catch (error) {
      fail(error, 'pipelines.scope.linkFailed')
    }
  }
  /** The view comes to show what was published there. */
  const showPublished = async (id: string, message: string) => {
    // The link comes first, creating ends after it: the other way round, the target would fall
    // back to the old link, or to none, while the update is still under way.
    try {
      await bind(id)
      setCreating(false)
      addNotification({ type: 'success', message })
    } catch {
      // By now the workflow is published and just the link has failed. The retry therefore repeats
      // this function with the same id and doesn't publish again, which is also why this is a
      // warning and not an error.
      const action = { label: t('common.retry'), onAction: () => void showPublished(id, message) }
      addNotification({ type: 'warning', message: t('pipelines.scope.publishedUnseen'), action, stays: true })
    }
  }
  const save = async (editing: Editing, isSure = false) => {
    try {
      // `isSure` is false for an ordinary save. If the answer is `overtaken`, the dialog opens,
      // and confirming there comes back here with true.
      const publication = await editing.publish(isSure)
      if (publication.status === 'overtaken') return setOvertaken(editing)
      await showPublished(publication.pipeline.id, t(publication.isNew ? 'pipelines.created' : 'pipelines.updated'))
    } catch (error) {
      fail(error, 'pipelines.scope.saveFailed')
    }
  }

  // Undefined without `updateView`; the screens below then show no chooser and, where they
  // describe the next step, use the read-only text.
  const choice = updateView && (
    <ChoosePipeline
      orgSlug={orgSlug}
      wsSlug={wsSlug}
      projectId={projectId}
      scopeId={scopeId}
      onCreate={
        can('pipeline.create')
          ? () => {
              expectField()
              setCreating(true)
            }
          : undefined
      }
      onLink={link}
    />
  )
  switch (phase.name) {
    case 'closed':
      return (
        <PaneEmpty
          icon={<Workflow aria-hidden />}
          title={t('pipelines.scope.emptyTitle')}
          description={t(updateView ? 'pipelines.scope.emptyDescription' : 'pipelines.scope.emptyReadOnly')}
          action={choice}
        />
      )
    case 'opening':
      return (
        <div role="status" className="grid size-full place-content-center justify-items-center gap-2 text-muted">
          <Spinner size={20} />
          {t('common.loading')}
        </div>
      )
    case 'failed':
      // Trying again can't bring back a workflow that is gone, so this screen offers another one
      // instead of a retry. Other errors get the retry, with the chooser below it.
      if (phase.error instanceof PipelineGoneError)
        return (
          <PaneEmpty
            icon={<Workflow aria-hidden />}
            title={t('pipelines.scope.goneTitle')}
            description={t(updateView ? 'pipelines.scope.emptyDescription' : 'pipelines.scope.emptyReadOnly')}
            action={choice}
          />
        )
      return (
        <div className="flex size-full flex-col items-center overflow-y-auto">
          <PaneFailed
            title={t('pipelines.editor.openFailed')}
            description={safeErrorMessage(phase.error, t('pipelines.scope.openFailedDescription'))}
            onRetry={retry}
          />
          {choice && <div className="pb-8">{choice}</div>}
        </div>
      )
    case 'asking': {
      // There is a draft and a stored version, and the person decides which to go on with:
      // `answer(true)` resumes the draft, `answer(false)` declines it. The title and text depend
      // on which is newer, and the differences are drawn if the draft is there.
      const { draft, base, isDraftNewer } = phase.opened
      return (
        <div className="size-full overflow-y-auto">
          <PaneEmpty
            title={t(isDraftNewer ? 'pipelines.editor.resumeDraftTitle' : 'pipelines.editor.oldDraftTitle')}
            description={
              isDraftNewer
                ? t('pipelines.editor.resumeChangesMessage', { name: base.name })
                : t('pipelines.editor.oldDraftMessage')
            }
            action={
              <div className="grid max-w-184 gap-5">
                <div className="flex flex-wrap justify-center gap-2">
                  <Button onClick={() => answer(true)}>{t('pipelines.editor.oldDraftResume')}</Button>
                  <Button variant="secondary" onClick={() => answer(false)}>
                    {t('pipelines.editor.oldDraftDecline')}
                  </Button>
                </div>
                {draft && (
                  <div className="text-left">
                    <PipelineDifferences mine={draft.content} theirs={base} />
                  </div>
                )}
              </div>
            }
          />
        </div>
      )
    }
    case 'editing':
      return (
        <>
          <PipelineEditor
            orgSlug={orgSlug}
            wsSlug={wsSlug}
            canEdit={canEdit}
            editing={phase.editing}
            onSave={() => void save(phase.editing)}
          />
          <OvertakenDialog
            editing={phase.editing}
            isOpen={overtaken === phase.editing}
            onStay={() => setOvertaken(null)}
            onPublish={() => {
              // Closed before publishing, so that a second `overtaken` can open the dialog again.
              setOvertaken(null)
              void save(phase.editing, true)
            }}
          />
        </>
      )
  }
}
