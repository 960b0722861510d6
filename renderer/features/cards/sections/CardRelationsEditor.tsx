/*
 * Shows a card's relations grouped by kind and lets people with the right to edit add or remove
 * them. The relations hook holds the data and runs the changes; this component keeps only whether
 * the form is open and where the focus goes next. Since a removed row or a closed form takes the
 * focused control with it, both paths end in `focusOn`.
 */
import { Plus } from 'lucide-react'
import { useRef, useState } from 'react'
import { useText } from '../../../core/i18n.ts'
import { Button } from '../../../ui/Button.tsx'
import { Callout } from '../../../ui/layout/Callout.tsx'
import { PaneLoading } from '../../../ui/layout/PaneState.tsx'
import { RetryCallout } from '../../../ui/layout/RetryCallout.tsx'
import { SectionHeading } from '../../../ui/layout/SectionHeading.tsx'
import { Spinner } from '../../../ui/Spinner.tsx'
import { useCardRelations } from '../data/relations.ts'
import { useCardDetail } from '../data/card-context.ts'
import { RELATION_KIND_LABEL_KEYS, RELATION_KINDS } from '../logic/relations.ts'
import { DependencyOverride } from './DependencyOverride.tsx'
import { RelationForm } from './RelationForm.tsx'
import { RelationRow } from './RelationRow.tsx'

/** The other cards of the project that a card is tied to: what it waits for, what waits for it, and what belongs to it. */
export function CardRelationsEditor() {
  const t = useText()
  const { card, project, can } = useCardDetail()
  const state = useCardRelations(project, card.id)
  // `busy` is the text key of the running change, or null. It serves the whole editor: while it is
  // set, the rows, the form, the add button and the override are locked together.
  const { relations, busy, failure, error } = state
  const [isAdding, setAdding] = useState(false)
  const place = useRef<HTMLDivElement>(null)

  /** For when the control that had the focus has gone. */
  const focusOn = (...targets: string[]) =>
    requestAnimationFrame(() => {
      // Read in the next animation frame, to give React time to render the change that took the
      // old control away and brought the new one.
      const { activeElement } = document
      // Browsers fall back to the body when the focused element is removed. Focus that people have
      // meanwhile moved elsewhere outside this editor is left alone.
      if (activeElement !== document.body && !place.current?.contains(activeElement)) return
      // The targets are tried in the order given, and one that is not found adds nothing. After a
      // removal that leaves no `[data-relation-link]`, the add button is therefore next.
      const found = targets.flatMap((target) => place.current?.querySelector<HTMLElement>(target) ?? [])
      found[0]?.focus({ preventScroll: true })
    })
  const closeForm = () => {
    // The add button is not in the page while the form is open, so it can take the focus only
    // after this has been rendered.
    setAdding(false)
    focusOn('[data-add-relation]')
  }

  if (state.isLoading) return <PaneLoading rows={3} />
  return (
    <div ref={place} data-card-relations className="grid gap-4">
      <div role="status" className={busy ? 'flex items-center gap-2 text-xs text-muted' : 'sr-only'}>
        {busy && (
          <>
            <Spinner />
            {t(busy)}
          </>
        )}
      </div>
      {error && (
        <RetryCallout onRetry={state.reload} isRetrying={state.isFetching}>
          {error}
        </RetryCallout>
      )}
      {failure && (
        <Callout tone="error" role="alert">
          {failure}
        </Callout>
      )}
      {!error && relations.length === 0 && !isAdding && <p className="text-muted">{t('relation.empty')}</p>}
      {RELATION_KINDS.map((kind) => {
        // Going through `RELATION_KINDS` fixes the order of the sections; within a section the
        // relations keep the order they came in.
        const tied = relations.filter((relation) => relation.kind === kind)
        if (!tied.length) return null
        return (
          <section key={kind} aria-busy={busy !== null}>
            <SectionHeading level={3} title={t(RELATION_KIND_LABEL_KEYS[kind])} count={tied.length} />
            <ul className="divide-y divide-line rounded-lg border border-line">
              {tied.map((relation) => (
                <RelationRow
                  key={relation.id}
                  relation={relation}
                  isBusy={busy !== null}
                  onRemove={() => {
                    // A falsy answer means the relation is still there, so its row stays and the
                    // focus is not moved.
                    void state.remove(relation).then((isGone) => {
                      if (isGone) focusOn('[data-relation-link]', '[data-add-relation]')
                    })
                  }}
                />
              ))}
            </ul>
          </section>
        )
      })}
      {can.edit && isAdding && (
        <RelationForm
          relations={relations}
          isBusy={busy !== null}
          onClose={closeForm}
          onPick={async (cardId, kind) => {
            // The form closes only when the relation was added; otherwise it stays open for
            // another try.
            if (await state.add(cardId, kind)) closeForm()
          }}
        />
      )}
      {can.edit && !isAdding && (
        <Button
          data-add-relation
          size="sm"
          variant="secondary"
          className="justify-self-start"
          disabled={busy !== null}
          onClick={() => setAdding(true)}
        >
          <Plus size={14} aria-hidden />
          {t('relation.addDependency')}
        </Button>
      )}
      {can.edit && card.dependencyState?.isBlocked && <DependencyOverride isLocked={busy !== null} />}
    </div>
  )
}
