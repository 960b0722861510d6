/*
 * Lets people add, recolour and delete the labels of a project. New labels go through an outbox,
 * so the form is free again at once while unsent entries stay listed above it. Recolouring acts
 * directly on a click, and deleting first asks in a dialog that tells how many cards are affected.
 * Each of the three operations may be absent from useLabelOperations, and its control is then not
 * drawn. Labels and cards both come from the shared project data, not from state kept here.
 */
import { Plus, Trash2 } from 'lucide-react'
import { useState } from 'react'
import type { ProjectLabel } from '../../../api/project-settings.ts'
import { useText } from '../../../core/i18n.ts'
import { Button } from '../../../ui/Button.tsx'
import { ConfirmDialog } from '../../../ui/ConfirmDialog.tsx'
import { hueStyle, type HueOrColour } from '../../../ui/format/hues.ts'
import { isThere } from '../../../ui/forms/made-once.ts'
import { UnsentEntries } from '../../../ui/forms/UnsentEntries.tsx'
import { useOutbox } from '../../../ui/forms/useOutbox.ts'
import { useSessionDraft } from '../../../ui/forms/useSessionDraft.ts'
import { IconButton } from '../../../ui/IconButton.tsx'
import { Input } from '../../../ui/Input.tsx'
import { PaneEmpty } from '../../../ui/layout/PaneState.tsx'
import { Tag } from '../../../ui/layout/Tag.tsx'
import { LABEL_COLORS, useLabelOperations, useProjectData, type LabelOperations } from '../../projects/public.ts'
import { useColorNames } from '../color-names.ts'
import type { LabelPlace, TypedLabel } from './send-label.ts'

/**
 * Limits what can be typed into the name field. Nothing else here checks the length.
 */
const LONGEST = 50
/** Adds one label after the other, without waiting for the cloud. */
function NewLabel({ create }: { create: NonNullable<LabelOperations['createLabel']> }) {
  const t = useText()
  const { orgSlug, wsSlug, projectId, labels } = useProjectData()
  // The name is a draft kept per project, while the colour is plain state: it starts at the first
  // of the palette with each mount and stays as chosen after a label is added.
  const [name, setName] = useSessionDraft(`new-label.${projectId}`)
  const [color, setColor] = useState<string>(LABEL_COLORS[0])
  // The project id is part of the outbox key, so the entries of two projects do not mix. The place
  // travels with them as the second argument, in the order that LabelPlace fixes.
  const unsent = useOutbox<TypedLabel, LabelPlace>(
    `new-label:${projectId}`,
    [orgSlug, wsSlug, projectId],
    (entry) => create(entry.input.name, entry.input.color, entry),
    'api.labels.createError',
    {
      isEmpty: name === '',
      // Puts an entry back into the form. Name and colour must both be set, or the label would go
      // out again in whichever colour is chosen by then.
      write(label) {
        setName(label.name)
        setColor(label.color)
      },
    },
  )
  // The button is disabled for a blank name too, but the check here guards the outbox itself. The
  // name is trimmed first, so " Bug " is queued as "Bug", and the field is emptied without waiting
  // for the sending.
  const add = () => {
    if (!name.trim()) return
    unsent.add({ name: name.trim(), color })
    setName('')
  }
  // An unsent entry is left out of the list when isThere finds it among the labels by its exact
  // name. The round button steps through the palette: the last colour wraps round to index 0, and
  // so does a colour outside the palette, as indexOf gives -1 and -1 + 1 is 0.
  return (
    <div>
      <UnsentEntries
        entries={unsent.entries.filter((entry) => !isThere(entry, labels, (one) => one.name === entry.input.name))}
        onRetry={unsent.retry}
        onDrop={unsent.drop}
      />
      <form
        className="flex items-center gap-2"
        onSubmit={(event) => {
          // Without this the browser would submit the form itself and load the page anew.
          event.preventDefault()
          add()
        }}
      >
        <button
          type="button"
          aria-label={t('projectModals.nextColor')}
          className="size-6 shrink-0 rounded-full border-2 border-line-strong"
          style={{ background: color }}
          onClick={() =>
            setColor(LABEL_COLORS[((LABEL_COLORS as readonly string[]).indexOf(color) + 1) % LABEL_COLORS.length]!)
          }
        />
        <div className="min-w-0 flex-1">
          <Input
            aria-label={t('projectModals.newLabel')}
            placeholder={t('projectModals.newLabel')}
            maxLength={LONGEST}
            value={name}
            {...(unsent.error && { error: unsent.error })}
            onChange={({ target }) => {
              // Only typing is reported to the outbox. The clearing in add and the refill in write
              // go to setName directly.
              unsent.noteTyped(target.value)
              setName(target.value)
            }}
          />
        </div>
        <Button type="submit" className="h-9" disabled={!name.trim()}>
          <Plus size={14} aria-hidden />
          {t('common.add')}
        </Button>
      </form>
    </div>
  )
}

/** The labels of the project's cards. */
export function ProjectLabelsPanel() {
  const t = useText()
  const nameOf = useColorNames()
  const { labels, cards, isPartial } = useProjectData()
  const { createLabel, recolorLabel, deleteLabel } = useLabelOperations()
  // The label whose deletion is being asked about; null keeps the dialog closed.
  const [leaving, setLeaving] = useState<ProjectLabel | null>(null)
  // Counted from the cards loaded so far, so the number is only complete once isPartial is false,
  // and the dialog cannot be confirmed before that. With no label chosen the count is 0.
  const count = leaving ? cards.filter(({ labelIds }) => labelIds.includes(leaving.id)).length : 0
  // A colour dot is pressed only when its value equals the label's exactly, so a label with a
  // colour outside the palette shows none pressed.
  return (
    <div className="grid gap-4">
      {createLabel && <NewLabel create={createLabel} />}
      {labels.length === 0 && (
        <PaneEmpty title={t('projectModals.noLabels')} description={t('projectModals.noLabelsHint')} />
      )}
      {labels.length > 0 && (
        <ul className="divide-y divide-line rounded-lg border border-line bg-floor">
          {labels.map((label) => (
            <li key={label.id} className="group flex min-h-11 flex-wrap items-center gap-x-3 gap-y-1 px-3 py-1.5">
              <span className="min-w-24 flex-1">
                <Tag hue={label.color as HueOrColour} className="max-w-full">
                  {label.name}
                </Tag>
              </span>
              {recolorLabel && (
                <span role="group" aria-label={t('projectModals.colorOf', { name: label.name })} className="flex">
                  {LABEL_COLORS.map((color) => (
                    <button
                      key={color}
                      type="button"
                      aria-label={nameOf(color)}
                      aria-pressed={color === label.color}
                      style={hueStyle(color)}
                      className="group/dot grid size-6 place-items-center rounded-sm"
                      onClick={() => void recolorLabel(label.id, color)}
                    >
                      <i
                        aria-hidden
                        className="size-3 rounded-full bg-(--hue) opacity-50 transition group-hover/dot:opacity-100 group-aria-pressed/dot:size-3.5 group-aria-pressed/dot:opacity-100 group-aria-pressed/dot:outline-2 group-aria-pressed/dot:outline-white"
                      />
                    </button>
                  ))}
                </span>
              )}
              {deleteLabel && (
                <IconButton
                  size="sm"
                  icon={<Trash2 />}
                  label={t('common.delete')}
                  about={label.name}
                  className="group-focus-within:opacity-100 group-hover:opacity-100 [@media(hover:hover)]:opacity-0"
                  onClick={() => setLeaving(label)}
                />
              )}
            </li>
          ))}
        </ul>
      )}
      <ConfirmDialog
        isOpen={leaving !== null}
        danger
        title={t('projectModals.deleteLabelTitle', { name: leaving?.name ?? '' })}
        message={count ? t('projectModals.cardsLoseLabel', { count }) : t('projectModals.noCardHasLabel')}
        confirmLabel={t('common.delete')}
        // Before all cards are here, it would say that few have it, or none.
        confirmDisabled={isPartial}
        onConfirm={async () => {
          // Closes only after the deletion has settled. If it rejects, the next line is not
          // reached and the dialog stays open with the same label.
          if (leaving) await deleteLabel?.(leaving.id)
          setLeaving(null)
        }}
        onCancel={() => setLeaving(null)}
      />
    </div>
  )
}
