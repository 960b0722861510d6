/*
 * Offers moving, archiving and deleting for the chosen cards, in a bar drawn over the project's
 * toolbar through a portal. Moving and archiving go through run, which blocks a second start,
 * shows progress and makes the failed ids the new choice. Deleting takes its own way through a
 * confirm dialog, with the same rule for failures. The choice itself belongs to the parent: it
 * comes in as chosen and changes only through onChoose, and an empty one takes the bar away.
 */
import { Archive, ArrowRightLeft, Trash2 } from 'lucide-react'
import { useId, useRef, useState, type ReactNode } from 'react'
import { createPortal } from 'react-dom'
import type { ScopeColumn } from '../../../../api/project-columns.ts'
import { useText } from '../../../../core/i18n.ts'
import { Button } from '../../../../ui/Button.tsx'
import { ConfirmDialog } from '../../../../ui/ConfirmDialog.tsx'
import { Toolbar } from '../../../../ui/layout/Toolbar.tsx'
import type { Ids } from '../../../../ui/rows/choice.ts'
import { SelectDropdown } from '../../../../ui/select/SelectDropdown.tsx'
import { Spinner } from '../../../../ui/Spinner.tsx'
import { useCardOperations, useProjectData, type PlacedCard } from '../../page-context.ts'
import type { StatusColours } from '../looks.ts'
import { inListOrder } from './order.ts'

/** Lies over the project's toolbar, whose tools wait meanwhile. */
function InPlaceOfToolbar({ children }: { children: ReactNode }) {
  // Looked up once, when the bar first appears, so the toolbar must be in the page by then. If it
  // is not, nothing is drawn.
  const [toolbar] = useState(() => document.getElementById('project-toolbar'))
  return (
    toolbar &&
    createPortal(
      <div data-cover className="absolute inset-x-0 top-0 z-1 bg-floor">
        {children}
      </div>,
      toolbar,
    )
  )
}

interface MoveProps {
  columns: readonly ScopeColumn[]
  colours: StatusColours
  icon: ReactNode
  onMove(columnId: string): void
}

/**
 * Opens a list of the columns and reports the one picked. No value is marked as current, because
 * the chosen cards may stand in different columns.
 */
function MoveButton({ columns, colours, icon, onMove }: MoveProps) {
  const t = useText()
  const listId = useId()
  const button = useRef<HTMLButtonElement>(null)
  const [isOpen, setOpen] = useState(false)
  return (
    <>
      <Button
        ref={button}
        variant="ghost"
        size="sm"
        aria-haspopup="listbox"
        aria-expanded={isOpen}
        onClick={() => setOpen(!isOpen)}
      >
        {icon}
        {t('listView.bulk.move')}
      </Button>
      {isOpen && (
        <SelectDropdown
          trigger={button}
          listId={listId}
          name={t('listView.bulk.move')}
          value={null}
          options={columns.map(({ id, name }) => ({ value: id, label: name, dot: colours.get(id)! }))}
          dropdownMinWidth={200}
          closing={false}
          onClose={() => setOpen(false)}
          onChoose={(columnId) => {
            // Closes the list before the move starts, so that it does not stay open over a bar
            // that is disabled meanwhile.
            setOpen(false)
            onMove(columnId)
          }}
        />
      )}
    </>
  )
}

/**
 * Gets the ids and reports how many are done so far. The result holds the ids that failed, so an
 * empty array means that all went well.
 */
type Work = (ids: string[], onDone: (count: number) => void) => Promise<string[]>

interface Props {
  chosen: Ids
  onChoose(ids: Ids): void
  /** The cards in sight, from top to bottom. */
  listed: readonly PlacedCard[]
  columns: readonly ScopeColumn[]
  colours: StatusColours
}

/** What can be done with the chosen cards. Those that fail stay chosen. */
export function BulkActionBar({ chosen, onChoose, listed, columns, colours }: Props) {
  const t = useText()
  const { isPartial } = useProjectData()
  const { moveCards, archiveCards, deleteCards } = useCardOperations()
  // Null while nothing runs. The object is also handed to the progress text as its values, so its
  // field names matter to the translations.
  const [running, setRunning] = useState<{ action: 'move' | 'archive'; done: number; total: number } | null>(null)
  const [isDeleting, setDeleting] = useState(false)
  /** Read at once: a second press comes before the buttons are drawn anew. */
  const isBusy = useRef(false)

  const run = async (action: 'move' | 'archive', work: Work) => {
    // Checks the ref and not the state: running keeps its old value in this closure until the next
    // drawing, so two quick presses would both pass.
    if (isBusy.current) return
    isBusy.current = true
    // Fixed at the start: the total and the work use the same ids, even if the choice or the list
    // changes during the run.
    const ids = inListOrder(chosen, listed)
    setRunning({ action, done: 0, total: ids.length })
    // Replaces the choice by what failed. If 2 of 5 cards could not be moved, those 2 stay chosen
    // for another try, and if none failed the choice is empty and the bar goes.
    onChoose(new Set(await work(ids, (done) => setRunning({ action, done, total: ids.length }))))
    isBusy.current = false
    setRunning(null)
  }
  // All that are chosen may be only the first of many while the rest is on its way.
  const isWaiting = running !== null || isPartial
  // Only the button whose action runs swaps its icon for the spinner, although the whole fieldset
  // is disabled.
  const iconOf = (action: 'move' | 'archive', icon: ReactNode) => (running?.action === action ? <Spinner /> : icon)
  return (
    <>
      {chosen.size > 0 && (
        <InPlaceOfToolbar>
          <fieldset disabled={isWaiting} aria-busy={isWaiting} className="contents">
            <Toolbar
              choice={{
                count: chosen.size,
                total: listed.length,
                // Takes in the listed cards only, the same ones that the total counts. Cards
                // hidden from the list are not chosen by it.
                onChooseAll: () => onChoose(new Set(listed.map(({ id }) => id))),
                onClear: () => onChoose(new Set()),
                actions: (
                  <>
                    {moveCards && (
                      <MoveButton
                        columns={columns}
                        colours={colours}
                        icon={iconOf('move', <ArrowRightLeft size={14} aria-hidden />)}
                        onMove={(columnId) => void run('move', (ids, onDone) => moveCards(ids, columnId, onDone))}
                      />
                    )}
                    {archiveCards && (
                      <Button variant="ghost" size="sm" onClick={() => void run('archive', archiveCards)}>
                        {iconOf('archive', <Archive size={14} aria-hidden />)}
                        {t('common.archive')}
                      </Button>
                    )}
                    {deleteCards && (
                      <Button variant="ghost" size="sm" className="text-error!" onClick={() => setDeleting(true)}>
                        <Trash2 size={14} aria-hidden />
                        {t('common.delete')}
                      </Button>
                    )}
                    {running && running.total > 1 && (
                      <span className="px-2 text-muted tabular-nums">{t('listView.bulk.progress', running)}</span>
                    )}
                  </>
                ),
              }}
            />
          </fieldset>
        </InPlaceOfToolbar>
      )}
      <ConfirmDialog
        danger
        isOpen={isDeleting}
        title={t('card.bulkDeleteTitle')}
        message={t('card.bulkDeleteConfirmMessage', { count: chosen.size })}
        confirmLabel={t('common.delete')}
        onConfirm={async () => {
          // The dialog opens only from the delete button, which is drawn only where deleteCards
          // exists, hence the assertion. The dialog stands outside the check for an empty choice,
          // so it is still there when the next line clears the choice, and it closes after that.
          const failed = await deleteCards!(inListOrder(chosen, listed))
          onChoose(new Set(failed))
          setDeleting(false)
        }}
        onCancel={() => setDeleting(false)}
      />
    </>
  )
}
