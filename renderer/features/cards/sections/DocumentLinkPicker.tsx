/*
 * Lets a person choose documents in a dialog and links them to the card one after another. The
 * list is loaded while the dialog is open, freed of documents that are already linked, and then
 * narrowed by the search. Choices are kept as ids apart from the list, so searching doesn't lose
 * them. Linking stops at the first failure, and the owner hears of it through onLinked if at least
 * one link was made. The owner also controls isOpen.
 */
import { useQuery } from '@tanstack/react-query'
import { FileText } from 'lucide-react'
import { useState } from 'react'
import {
  linkCardDocument,
  listLinkableCardDocuments,
  type Document,
  type DocumentContextType,
} from '../../../api/documents.ts'
import { useNotifications } from '../../../contexts/notifications.tsx'
import { safeErrorMessage } from '../../../core/errors.ts'
import { textFor, useText } from '../../../core/i18n.ts'
import { Button } from '../../../ui/Button.tsx'
import { Checkbox } from '../../../ui/Checkbox.tsx'
import { sendAgainIfLost } from '../../../ui/forms/change-once.ts'
import { useSubmission } from '../../../ui/forms/useSubmission.ts'
import type { Hue } from '../../../ui/format/hues.ts'
import { PaneEmpty, PaneLoading } from '../../../ui/layout/PaneState.tsx'
import { RetryCallout } from '../../../ui/layout/RetryCallout.tsx'
import { SearchField } from '../../../ui/layout/SearchField.tsx'
import { Tag } from '../../../ui/layout/Tag.tsx'
import { LongRows } from '../../../ui/LongRows.tsx'
import { Modal } from '../../../ui/Modal.tsx'
import { Spinner } from '../../../ui/Spinner.tsx'
import { cardKeys } from '../data/card-keys.ts'
import { useCardDetail } from '../data/card-context.ts'
import { findDocuments } from '../logic/documents.ts'

/**
 * The Record type demands a hue for each known context type. The lookup in the row still allows
 * for others at run time and gives them slate.
 */
const CONTEXT_HUES: Record<DocumentContextType, Hue> = {
  project: 'emerald',
  workspace: 'amber',
  scope: 'violet',
  organization: 'rose',
}

interface RowProps {
  document: Document
  isChosen: boolean
  isLocked: boolean
  onToggle(): void
}

/**
 * The row and the box in it both toggle the choice, and both are locked while links are being
 * made, so the choice can't change under a running submission.
 */
function Choice({ document, isChosen, isLocked, onToggle }: RowProps) {
  const t = useText()
  const { contextType, tags } = document
  // An empty title counts as missing too, which ?? would let through.
  const title = document.title || t('documents.untitled')
  return (
    <li>
      {/* oxlint-disable-next-line jsx-a11y/click-events-have-key-events, jsx-a11y/no-static-element-interactions -- the box inside has the keys */}
      <div
        className="flex min-h-10 items-center gap-2.5 rounded-sm px-2 py-1.5 transition hover:bg-hover"
        onClick={isLocked ? undefined : onToggle}
      >
        <Checkbox
          checked={isChosen}
          ariaLabel={t('documentPicker.selectDocument', { title })}
          disabled={isLocked}
          onChange={onToggle}
        />
        <FileText size={14} aria-hidden className="shrink-0 text-faint" />
        <div className="min-w-0 flex-1">
          <p className="truncate">{title}</p>
          {tags?.length > 0 && <p className="truncate text-xs text-faint">{tags.map((tag) => `#${tag}`).join(' ')}</p>}
        </div>
        <Tag hue={(CONTEXT_HUES as Partial<Record<string, Hue>>)[contextType] ?? 'slate'}>
          {textFor(`knowledge.context.${contextType}`, contextType)}
        </Tag>
      </div>
    </li>
  )
}

interface Props {
  isOpen: boolean
  /** Documents of the card: they are not offered again. */
  linkedIds: readonly string[]
  /** Some documents were linked, perhaps not all that were chosen. */
  onLinked(): void
  /**
   * The picker doesn't close itself: it stays until the owner answers this by setting isOpen to
   * false.
   */
  onClose(): void
}

/** Links documents of the workspace to a card, several at once. */
export function DocumentLinkPicker({ isOpen, linkedIds, onLinked, onClose }: Props) {
  const t = useText()
  const { card, project } = useCardDetail()
  const { addNotification } = useNotifications()
  const [search, setSearch] = useState('')
  // Ids in the order they were chosen. Some may no longer be offered, so what gets linked is
  // worked out from the list below.
  const [chosenIds, setChosenIds] = useState<readonly string[]>([])
  const { isBusy, submit } = useSubmission(isOpen, 'documentPicker.linkFailed', t('documentPicker.title'), {
    announces: true,
    onError: (message) => addNotification({ type: 'error', message }),
  })
  // Compared with isOpen during render to notice the moment of opening. React then renders again
  // before anything is painted, so the old search and choices don't flash up. Starting at false
  // makes a picker that is mounted open count as opening.
  const [wasOpen, setWasOpen] = useState(false)
  if (isOpen !== wasOpen) {
    setWasOpen(isOpen)
    // It begins anew each time, and stays as it was while it leaves.
    if (isOpen) {
      setSearch('')
      setChosenIds([])
    }
  }
  // Shared by loading and linking, so both speak of the same card. As a fixed tuple it can be
  // spread into their parameters.
  const at = [project.orgSlug, project.wsSlug, project.projectId, card.id] as const
  const { data, isLoading, isFetching, error, refetch } = useQuery({
    queryKey: cardKeys(project, card.id).linkableDocuments,
    // Runs only while the dialog is open, so a closed picker on a card asks for nothing.
    queryFn: () => listLinkableCardDocuments(...at),
    enabled: isOpen,
  })
  // Until the list has loaded there is no data, and an empty list stands in for it.
  const offered = (data ?? []).filter(({ id }) => !linkedIds.includes(id))
  // When nothing is left to show, the length of offered picks the message: no match for the
  // search, or no documents to link. Without data, as after a failed first load, neither is shown.
  const shown = findDocuments(offered, search)
  // Taken from what is offered, not from what is shown, so a search can't unchoose anything. With
  // A, B and C offered, C and then A chosen, and a search that shows only B, this is still A and
  // C, in the order of the list. An id that is no longer offered drops out.
  const chosen = offered.filter(({ id }) => chosenIds.includes(id))
  // Works on the latest ids instead of those of this render, so two quick toggles don't undo each
  // other.
  const toggle = (id: string) =>
    setChosenIds((ids) => (ids.includes(id) ? ids.filter((other) => other !== id) : [...ids, id]))

  const link = async () => {
    // Kept outside the submission so that it can be read after a failure inside it.
    let count = 0
    await submit(async () => {
      for (const { id } of chosen) {
        // oxlint-disable-next-line no-await-in-loop -- the first failure stops the rest
        await sendAgainIfLost(() => linkCardDocument(...at, id))
        // Counts a document only once its link was made. If the second of three fails, this stays
        // at 1, the third isn't tried and the message of success is skipped.
        count++
      }
      // One message for the whole run, with its own wording for a single document.
      addNotification({
        type: 'success',
        message: count > 1 ? t('documentPicker.linkedCount', { count }) : t('documentPicker.linked'),
      })
    }, onClose)
    // Goes by the count, not by whether the whole run succeeded. With no link made there is
    // nothing to report.
    if (count) onLinked()
  }
  return (
    <Modal
      isOpen={isOpen}
      title={t('documentPicker.title')}
      onClose={onClose}
      footer={
        <div className="flex items-center justify-between gap-3">
          <span className="text-xs text-muted">
            {chosen.length
              ? t('documentPicker.selectedCount', { count: chosen.length })
              : t('documentPicker.selectHint')}
          </span>
          <Button size="sm" disabled={isLoading || isBusy || !chosen.length} onClick={() => void link()}>
            {isBusy && <Spinner />}
            {t('documentPicker.linkSelected')}
          </Button>
        </div>
      }
    >
      <div className="grid gap-3">
        <SearchField
          className="w-full"
          label={t('documentPicker.searchPlaceholder')}
          autoFocus
          value={search}
          onChange={setSearch}
        />
        {error && (
          <RetryCallout onRetry={refetch} isRetrying={isFetching}>
            {safeErrorMessage(error, t('documentPicker.loadFailed'))}
          </RetryCallout>
        )}
        {isLoading ? (
          <PaneLoading rows={4} />
        ) : shown.length ? (
          <ul className="-mx-2">
            <LongRows key={search} items={shown} idOf={({ id }) => id} rowHeight={44}>
              {(document) => (
                <Choice
                  key={document.id}
                  document={document}
                  isChosen={chosenIds.includes(document.id)}
                  isLocked={isBusy}
                  onToggle={() => toggle(document.id)}
                />
              )}
            </LongRows>
          </ul>
        ) : (
          data && <PaneEmpty title={t(offered.length ? 'documentPicker.noMatch' : 'documentPicker.noDocsAvailable')} />
        )}
      </div>
    </Modal>
  )
}
