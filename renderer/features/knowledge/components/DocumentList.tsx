/*
 * Shows documents as a list that can be worked by keyboard, with action buttons and a context menu
 * on its rows. The wrapper around the list notes how focus is about to move, by key or by pointer,
 * and when a row then receives focus that note decides whether its document opens at once, after a
 * rest, or not at all. The note and the timer live in refs, as changing them need not draw
 * anything.
 */
import { useRef, useState } from 'react'
import type { Document } from '../../../api/documents.ts'
import { useText } from '../../../core/i18n.ts'
import { ContextMenu } from '../../../ui/menu/ContextMenu.tsx'
import { List } from '../../../ui/rows/List.tsx'
import { useNow } from '../../../ui/behaviour/useNow.ts'
import {
  DocumentButtons,
  documentEntries,
  documentReference,
  type DocumentAbilities,
  type DocumentActions,
} from '../../documents/public.ts'
import { DocumentEntry } from './DocumentEntry.tsx'

interface Props {
  documents: readonly Document[]
  /** Names the list and what it is narrowed down to. */
  place: string
  currentId: string | undefined
  /** Whether a document has room beside the list: then it opens as the arrow keys come to it. */
  opensOnTheWay: boolean
  abilities: DocumentAbilities
  actions: DocumentActions
  onOpen(document: Document): void
  /** Asks whether to archive or to delete. */
  onDelete(document: Document): void
}

/**
 * The row is kept so that the menu can be given it as its trigger element.
 */
interface OpenMenu {
  document: Document
  point: { x: number; y: number }
  row: HTMLElement
}

/**
 * Up and down arrows, Home, End, the page keys, or one character other than a space. Names such as
 * Enter, Tab or Escape are longer than one character and don't match, so focus that moves after
 * them opens nothing here.
 */
const WAY = /^(Arrow(Up|Down)|Home|End|Page(Up|Down)|[^ ])$/u
/** While a key is held down, only the row at which it comes to rest is opened. */
const REST_MS = 150

export function DocumentList({ documents, place, currentId, opensOnTheWay, abilities, actions, ...does }: Props) {
  const { onOpen, onDelete } = does
  const t = useText()
  const now = useNow('minute')
  const [menu, setMenu] = useState<OpenMenu | null>(null)
  const way = useRef<'none' | 'pressed' | 'held'>('none')
  const rest = useRef<ReturnType<typeof setTimeout>>(undefined)

  // The pending timer is dropped first, so a row that was only passed never opens. Holding
  // ArrowDown opens the first row reached at once, as its key event is no repeat; each later row
  // restarts the 150 ms, and only the last one opens.
  const arriveAt = (row: HTMLElement) => {
    clearTimeout(rest.current)
    // A row without an index gives NaN, which finds no document, and the check below ends there.
    const document = documents[Number(row.dataset['index'])]
    if (!opensOnTheWay || way.current === 'none' || !document || document.id === currentId) return
    if (way.current === 'pressed') onOpen(document)
    else rest.current = setTimeout(() => onOpen(document), REST_MS)
  }

  // One set for both the buttons on a row and the context menu, so that the two offer the same
  // actions under the same abilities.
  const tools = {
    abilities,
    onOpen,
    onDelete,
    isApproving: actions.isApproving,
    onApprove: (document: Document) => void actions.approve(document),
    onArchive: (document: Document) => void actions.archive(document),
  }
  return (
    <>
      {/* oxlint-disable-next-line jsx-a11y/no-static-element-interactions -- the list inside has the keys */}
      <div
        className="min-h-0 flex-1"
        onKeyDownCapture={({ key, repeat }) => {
          // Set in the capture phase, before the handlers of the list inside can move focus; set
          // any later, arriveAt would read the way of the previous key.
          way.current = !WAY.test(key) ? 'none' : repeat ? 'held' : 'pressed'
        }}
        onPointerDownCapture={() => {
          // Focus that comes from a press of the pointer must not count as arriving by key; onOpen
          // is handed to the list separately.
          way.current = 'none'
        }}
        onFocus={({ target }) => {
          // React lets focus events bubble, so focus on a button within a row comes through here
          // too and is passed over.
          if (target.matches('.quillon-row')) arriveAt(target)
        }}
      >
        <List
          label={t('knowledge.list')}
          place={place}
          rows={documents}
          nameOf={({ title }) => title || t('knowledge.untitled')}
          rowHeight={52}
          currentId={currentId}
          onOpen={onOpen}
          onMenu={(document, point, row) => setMenu({ document, point, row })}
          takesFocus
          fadesIn
          actionsOf={(document) => <DocumentButtons document={document} tools={tools} />}
        >
          {(document) => <DocumentEntry document={document} now={now} />}
        </List>
      </div>
      {menu && (
        <ContextMenu
          open
          point={menu.point}
          items={documentEntries(menu.document, tools, t)}
          ariaLabel={t('toolbar.moreActions')}
          triggerRef={{ current: menu.row }}
          reference={documentReference(menu.document)}
          onClose={() => setMenu(null)}
        />
      )}
    </>
  )
}
