/*
 * Shows the project's description and turns into a text field when somebody edits it. The text
 * lives in a draft kept outside this component, together with the `base` it started from. Saving
 * first reads the project anew and compares it with `base`: if somebody else has changed it
 * meanwhile, the reader is asked which text stays, and otherwise the new text is written and
 * handed to `projectUpdated`. Leaving during a save hides the field but keeps the draft until the
 * save is through.
 */
import { Check, Pencil, Plus, X } from 'lucide-react'
import { useState } from 'react'
import { getProject } from '../../../api/projects.ts'
import { useProjectAbilities } from '../../../contexts/project-abilities.ts'
import { useText } from '../../../core/i18n.ts'
import { updateProjectOnce } from '../../../shell/projects/project-once.ts'
import { askWhichStays } from '../../../ui/compare/which-stays.ts'
import { overtakenBy } from '../../../ui/forms/overtaken.ts'
import { useSubmission } from '../../../ui/forms/useSubmission.ts'
import { IconButton } from '../../../ui/IconButton.tsx'
import { Spinner } from '../../../ui/Spinner.tsx'
import { Textarea } from '../../../ui/Textarea.tsx'
import { useProjectData, useProjectOperations } from '../page-context.ts'
import { ClampedText } from './ClampedText.tsx'
import { useDescriptionDraft } from './description-draft.ts'

/** What the project is about, changed where it stands. */
export function ProjectDescriptionEditor() {
  const t = useText()
  const { orgSlug, wsSlug, project } = useProjectData()
  const { projectUpdated } = useProjectOperations()
  const { editProject } = useProjectAbilities()
  const [draft, setDraft] = useDescriptionDraft(project.id)
  /** Somebody has left it while it was saved: what they wrote waits until the cloud has it. */
  const [isLeft, setLeft] = useState(false)
  // The draft outlives a lost right to edit: without `editProject` the field is hidden but nothing
  // is thrown away.
  const isOpen = draft !== null && !isLeft && editProject
  const { isBusy, error, submit } = useSubmission(isOpen, 'overview.descriptionSaveError', t('common.description'))
  const shown = project.description?.trim() ?? ''

  // While a save is running the draft must stay, since it still holds the words if the save fails.
  // With nothing running it is dropped at once.
  const cancel = () => (isBusy ? setLeft(true) : setDraft(null))
  /** `known` is what they have read to stand there by now. */
  const save = (known?: string) => {
    if (!draft) return
    // `save` may be called again from the question below, by a closure whose `draft` still has the
    // old base. `known` replaces it there, or the same difference would be found again.
    const base = known ?? draft.base
    const description = draft.text.trim()
    if (description === shown) return cancel()
    void submit(
      async () => {
        // If the base is 'A' and the cloud now says 'B', saving 'C' stops here and asks. If the
        // cloud already says 'C', both agree and the save goes on.
        const newest = await getProject(orgSlug, wsSlug, project.id)
        const theirs = newest.description?.trim() ?? ''
        if (theirs !== base && theirs !== description) {
          projectUpdated(newest)
          // The draft keeps its text but now rests on what was just read, so a later save stops
          // only for a newer change.
          setDraft((now) => now && { ...now, base: theirs })
          const overtaken = overtakenBy(description, theirs)
          const onChoose = (keepsMine: boolean) => (keepsMine ? save(theirs) : setDraft(null))
          askWhichStays({ texts: overtaken.texts, onChoose })
          throw overtaken
        }
        projectUpdated(await updateProjectOnce(orgSlug, wsSlug, project.id, { description }))
        // What was written meanwhile goes on from what has just been saved.
        setDraft((now) => (!now || now.text === draft.text ? null : { ...now, base: description }))
      },
      () => {},
    )
  }

  if (isOpen)
    return (
      <div className="mt-2">
        <Textarea
          autoFocus
          rows={4}
          aria-label={t('common.description')}
          placeholder={t('overview.descriptionPlaceholder')}
          value={draft.text}
          onChange={({ target }) => setDraft({ ...draft, text: target.value })}
          onKeyDown={(event) => {
            // During composition Enter and Escape belong to the input method, so they must neither
            // save nor close.
            if (event.nativeEvent.isComposing) return
            if (event.key === 'Enter' && (event.ctrlKey || event.metaKey)) save()
            else if (event.key === 'Escape') cancel()
            else return
            event.preventDefault()
          }}
        />
        <div className="mt-1.5 flex min-h-7 items-center gap-1">
          {error && (
            <p role="alert" className="min-w-0 text-xs text-error">
              {error}
            </p>
          )}
          <div className="ml-auto flex gap-1">
            <IconButton icon={<X />} label={t('common.cancel')} size="sm" onClick={cancel} />
            <IconButton
              icon={isBusy ? <Spinner /> : <Check />}
              label={t('common.save')}
              size="sm"
              variant="primary"
              onClick={() => save()}
            />
          </div>
        </div>
      </div>
    )
  const open = () => {
    // Clears an earlier leaving, or the field would stay hidden. A kept draft is taken up again
    // with its own base; a new one starts from the shown text.
    setLeft(false)
    setDraft(draft ?? { text: shown, base: shown })
  }
  const edit = editProject ? open : undefined
  if (!shown)
    return edit ? (
      <button
        type="button"
        className="mt-1.5 -ml-2 flex items-center gap-1.5 rounded-md px-2 py-1 text-muted hover:bg-hover hover:text-ink"
        onClick={edit}
      >
        <Plus size={14} aria-hidden />
        {t('overview.addDescription')}
      </button>
    ) : null
  // The text is also the key, so a changed description mounts `ClampedText` anew instead of
  // keeping its state.
  return (
    <div className="group mt-1.5 flex items-start gap-1">
      <ClampedText key={shown} text={shown} onPress={edit} />
      {edit && (
        <IconButton
          icon={<Pencil />}
          label={t('overview.editDescription')}
          size="sm"
          className="-mt-1 opacity-0 group-hover:opacity-100 focus-visible:opacity-100 max-sm:opacity-100 pointer-coarse:opacity-100"
          onClick={edit}
        />
      )}
    </div>
  )
}
