/*
 * Shows what is recorded about a project, subject by subject, and lets whoever may edit the
 * project fill the gaps. The entries from useKnowledge are read in two ways: listed subjects
 * without an entry are offered as chips, and the entries themselves become cards. One state value,
 * writing, decides which single form is open. It holds a name as nameOf builds it, and that name
 * is also the React key and part of the draft's name. Either kind of form ends in the same save,
 * which is told the old words only when an entry is being rewritten.
 */
import { BookOpen, Pencil, Sparkles } from 'lucide-react'
import { useState } from 'react'
import { useNotifications } from '../../../contexts/notifications.tsx'
import { safeErrorMessage } from '../../../core/errors.ts'
import { useText } from '../../../core/i18n.ts'
import { Button } from '../../../ui/Button.tsx'
import { ButtonLink } from '../../../ui/ButtonLink.tsx'
import { FilterChip } from '../../../ui/layout/FilterChip.tsx'
import { PaneEmpty, PaneFailed, PaneLoading } from '../../../ui/layout/PaneState.tsx'
import { RetryCallout } from '../../../ui/layout/RetryCallout.tsx'
import { SectionHeading } from '../../../ui/layout/SectionHeading.tsx'
import { ProgressBar } from '../../../ui/ProgressBar.tsx'
import { useProjectData } from '../../projects/public.ts'
import { lookOfAxis, PROJECT_KNOWLEDGE_AXES } from './axes.ts'
import { AxisTag, InsightCard } from './InsightCard.tsx'
import { InsightForm } from './InsightForm.tsx'
import { useKnowledge } from './knowledge.ts'

/**
 * Nine subjects today. It counts subjects while the panel counts entries, so two entries about
 * scope count twice; that is why the progress bar takes the smaller of both numbers.
 */
const TOTAL = PROJECT_KNOWLEDGE_AXES.length

/** What people and agents should know of the project, by subject, and what is still missing. */
export function ProjectKnowledgePanel() {
  const t = useText()
  const { addNotification } = useNotifications()
  const { orgSlug, wsSlug, projectId } = useProjectData()
  // save is undefined until the list has been read and the project may be edited, and each control
  // for writing hangs on it.
  const { entries, error, isFetching, refetch, save } = useKnowledge()
  /** The subject that is being written about: one at a time. */
  const [writing, setWriting] = useState<string | null>(null)
  // A failure without entries takes the whole pane. Once entries are there, a later failure only
  // adds a callout with a retry above them, so a failed refresh does not hide what was read
  // before.
  const failure = error && safeErrorMessage(error, t('projectKnowledge.loadError'))
  if (!entries) return failure ? <PaneFailed description={failure} onRetry={refetch} /> : <PaneLoading />

  // Only listed subjects can be missing. An entry under an unlisted key gets its card but fills no
  // gap here.
  const missing = PROJECT_KNOWLEDGE_AXES.filter(({ key }) => !entries.some((entry) => entry.key === key))
  // For a rewrite, writing holds the name of an existing entry, such as "scope 1", which no
  // missing subject matches. The form then opens in that entry's card and the chips stay.
  const adding = missing.find(({ key }) => key === writing)
  /**
   * The subject names what is written about it, and several about one subject are counted: new ones come at the end, and
   * their words may be rewritten elsewhere.
   */
  const nameOf = (key: string, at: number) => {
    // Counts the entries before this one with the same key. For scope, risks, scope, risks, scope
    // the last sits at 4, finds two scopes before it and becomes "scope 2"; the first finds none
    // and keeps the bare key.
    const before = entries.slice(0, at).filter((entry) => entry.key === key).length
    return before ? `${key} ${before}` : key
  }
  // Serves both new entries and rewrites. A new one passes only its key, which is also its name,
  // as no entry has that key yet. A rewrite passes its counted name and its present words, and
  // save needs those words to find the right entry among several with one key.
  const form = (key: string, name = key, insight?: string) => {
    const { label } = lookOfAxis(key)
    // Tested against undefined, so an entry whose text is empty still counts as a rewrite.
    const isNew = insight === undefined
    return (
      save && (
        <InsightForm
          key={name}
          label={label ? t(label) : key}
          draftName={`${projectId}.${name}`}
          {...(!isNew && { insight })}
          sendLabel={t(isNew ? 'projectKnowledge.create' : 'common.save')}
          save={(text) => save(key, text, insight)}
          {...(isNew && {
            onSaved: () => addNotification({ type: 'success', message: t('projectKnowledge.created') }),
          })}
          // Another one may have been begun meanwhile.
          onClose={() => setWriting((now) => (now === name ? null : now))}
        />
      )
    )
  }
  return (
    <div className="grid gap-5">
      {failure && (
        <RetryCallout onRetry={refetch} isRetrying={isFetching}>
          {failure}
        </RetryCallout>
      )}
      <div className="grid gap-3 rounded-lg border border-line bg-floor p-4">
        <p className="font-medium">{t('projectKnowledge.summary', { count: entries.length, total: TOTAL })}</p>
        <ProgressBar done={Math.min(entries.length, TOTAL)} total={TOTAL} showCount={false} />
        {save && (
          <div className="flex flex-wrap gap-2">
            <ButtonLink
              variant={entries.length ? 'secondary' : 'primary'}
              to={`/o/${orgSlug}/w/${wsSlug}/new-project?projectId=${projectId}`}
            >
              <Sparkles size={14} aria-hidden />
              {t('projectKnowledge.emptyCtaAi')}
            </ButtonLink>
            {missing[0] && (
              <Button variant="secondary" onClick={() => setWriting(missing[0]!.key)}>
                <Pencil size={14} aria-hidden />
                {t('projectKnowledge.emptyCtaManual')}
              </Button>
            )}
          </div>
        )}
      </div>
      {!entries.length && !failure && (
        <PaneEmpty
          icon={<BookOpen aria-hidden />}
          title={t('projectKnowledge.empty')}
          description={t('projectKnowledge.emptyHint')}
        />
      )}
      {save && missing.length > 0 && (
        <section className="grid gap-2">
          <SectionHeading level={3} title={t('projectKnowledge.missingAxes')} count={missing.length} />
          {adding ? (
            <div className="grid gap-2 rounded-lg border border-line bg-floor p-4">
              <p className="flex items-center gap-3">
                <AxisTag axis={adding.key} />
                <span className="text-xs text-muted">{t(lookOfAxis(adding.key).hint)}</span>
              </p>
              {form(adding.key)}
            </div>
          ) : (
            <>
              <p className="text-muted">{t('projectKnowledge.pickSectionHint')}</p>
              <div className="flex flex-wrap gap-1.5">
                {missing.map(({ key, hue }) => (
                  <FilterChip key={key} hue={hue} isOn={false} onChange={() => setWriting(key)}>
                    {t(`projectKnowledge.${key}`)}
                  </FilterChip>
                ))}
              </div>
            </>
          )}
        </section>
      )}
      {entries.length > 0 && (
        <section className="grid gap-2">
          <SectionHeading level={3} title={t('projectKnowledge.capturedAxes')} count={entries.length} />
          <ul className="grid gap-3">
            {entries.map((entry, at) => {
              // The name depends on the order of entries: were they sorted or filtered before
              // this, "scope 1" could point to another entry and open the wrong draft.
              const name = nameOf(entry.key, at)
              return (
                <InsightCard
                  key={name}
                  entry={entry}
                  onEdit={save && (() => setWriting(name))}
                  form={writing === name ? form(entry.key, name, entry.insight) : null}
                />
              )
            })}
          </ul>
        </section>
      )}
    </div>
  )
}
