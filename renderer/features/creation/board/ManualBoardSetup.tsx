/*
 * Lets a person pick a board template or type column names, and writes the result as the project's
 * first columns. A submit runs `apply`, which looks for existing columns before it writes and
 * again if writing fails, so a lost answer doesn't end as an error. Afterwards the kept names are
 * reported as used and `onDone` follows. Typed names live in a session draft beside the current
 * choice, and `columnNamesOf` turns that choice into the names to send.
 */
import { useQuery } from '@tanstack/react-query'
import { ArrowLeft } from 'lucide-react'
import { useId, useState } from 'react'
import { listProjectColumns, setupProjectColumns } from '../../../api/project-columns.ts'
import { listProjectTemplates } from '../../../api/projects.ts'
import { safeErrorMessage } from '../../../core/errors.ts'
import { useText } from '../../../core/i18n.ts'
import { Button } from '../../../ui/Button.tsx'
import { ChoiceCard } from '../../../ui/ChoiceCard.tsx'
import { useSessionDraft } from '../../../ui/forms/useSessionDraft.ts'
import { useSubmission } from '../../../ui/forms/useSubmission.ts'
import { Input } from '../../../ui/Input.tsx'
import { Callout } from '../../../ui/layout/Callout.tsx'
import { PaneLoading } from '../../../ui/layout/PaneState.tsx'
import { columnNamesOf, getBoardTemplateName, getTemplateColumnLabel, type BoardChoice } from './templates.ts'

interface Props {
  projectId: string
  orgSlug: string
  wsSlug: string
  onDone(): void
  onBack(): void
}

/** Gives a project its first columns: those of a template, or the person's own. */
export function ManualBoardSetup({ projectId, orgSlug, wsSlug, onDone, onBack }: Props) {
  const t = useText()
  const group = useId()
  // The empty default lets the form work while the templates load or when they fail to: the
  // person's own names can be chosen without them. The cache key has no project in it, so projects
  // of one workspace share the result.
  const {
    data: templates = [],
    error: loadError,
    isFetching,
    refetch,
  } = useQuery({
    queryKey: ['project-templates', orgSlug, wsSlug],
    queryFn: () => listProjectTemplates(orgSlug, wsSlug),
  })
  /** The person's own names outlive a way back, also while they are sent. */
  const [ownNames, keepOwnNames, ownNamesTaken] = useSessionDraft(`first-columns.${projectId}`)
  // Read on the first render only. Kept names reopen the form on the custom choice with their
  // text; otherwise nothing is chosen and the submit button stays disabled.
  const [choice, setChoice] = useState<BoardChoice | null>(ownNames ? { is: 'custom', text: ownNames } : null)
  // The board takes this form's place as soon as it has columns, often before the answer.
  const { isBusy, error, submit } = useSubmission(true, 'common.error', t('manualSetup.chooseStatuses'), {
    announces: true,
  })

  /** This is for projects without columns: what stands there came with an answer that got lost, or from somebody else. */
  const isSetUp = async () => (await listProjectColumns(orgSlug, wsSlug, projectId)).length > 0
  // Resolves without writing when columns are already there, which the form treats as success.
  // That makes a repeated submit harmless after an earlier one went through unnoticed.
  const apply = async () => {
    if (!choice || (await isSetUp())) return
    try {
      await setupProjectColumns(orgSlug, wsSlug, projectId, columnNamesOf(choice, templates))
    } catch (failure) {
      // A failed request may still have created the columns, so the state on the server decides.
      // If this second look fails too, it counts as "no columns", and the person sees the original
      // failure rather than the one from the look-up.
      if (!(await isSetUp().catch(() => false))) throw failure
    }
  }
  return (
    <form
      className="mx-auto grid w-full max-w-140 content-start gap-4 px-4 py-8"
      onSubmit={(event) => {
        // Keeps the browser from sending the form itself, which would reload the page.
        event.preventDefault()
        if (!choice) return
        void submit(async () => {
          await apply()
          // Reached only when `apply` resolved. A failure skips it, so the typed names are still
          // there for another try.
          ownNamesTaken(ownNames)
        }, onDone)
      }}
    >
      <div>
        <Button variant="ghost" size="sm" className="mb-3 -ml-3" onClick={onBack}>
          <ArrowLeft size={14} aria-hidden />
          {t('common.back')}
        </Button>
        <h2 className="text-lg leading-6 font-semibold">{t('manualSetup.chooseStatuses')}</h2>
        <p className="text-muted">{t('manualSetup.selectTemplate')}</p>
      </div>
      {loadError && (
        <Callout
          tone="error"
          role="alert"
          action={
            <Button variant="secondary" size="sm" disabled={isFetching} onClick={() => void refetch()}>
              {t('common.retry')}
            </Button>
          }
        >
          {safeErrorMessage(loadError, t('api.projects.fetchTemplatesError'))}
        </Callout>
      )}
      {isFetching && !templates.length && <PaneLoading rows={3} />}
      <fieldset className="grid min-w-0 gap-2">
        <legend className="sr-only">{t('manualSetup.chooseStatuses')}</legend>
        {templates.map(({ id, columnKeys }) => (
          <ChoiceCard
            key={id}
            group={group}
            title={getBoardTemplateName(id)}
            description={columnKeys.map(getTemplateColumnLabel).join(' / ')}
            isChosen={choice?.is === 'template' && choice.id === id}
            onChoose={() => setChoice({ is: 'template', id })}
          />
        ))}
        <ChoiceCard
          group={group}
          title={t('manualSetup.customStatuses')}
          isChosen={choice?.is === 'custom'}
          onChoose={() => setChoice({ is: 'custom', text: ownNames })}
        />
        {choice?.is === 'custom' && (
          <div className="grid gap-1.5">
            <Input
              autoFocus
              aria-label={t('manualSetup.customStatuses')}
              placeholder={t('manualSetup.customPlaceholder')}
              value={choice.text}
              onChange={({ target }) => {
                // The draft and the choice are written together: the choice is what gets
                // submitted, and the draft brings the text back after a detour to a template, when
                // the choice no longer holds it.
                keepOwnNames(target.value)
                setChoice({ is: 'custom', text: target.value })
              }}
            />
            <p className="text-xs text-faint">{t('manualSetup.separateByCommas')}</p>
          </div>
        )}
      </fieldset>
      <div className="flex justify-end">
        <Button type="submit" disabled={!choice} aria-busy={isBusy}>
          {t(isBusy ? 'common.creating' : 'common.apply')}
        </Button>
      </div>
      {error && (
        <Callout tone="error" role="alert">
          {error}
        </Callout>
      )}
    </form>
  )
}
