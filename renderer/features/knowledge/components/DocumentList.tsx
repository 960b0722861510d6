import { Archive, Check, FileText, Trash2 } from 'lucide-react'
import { useRef, useState } from 'react'
import type { Document } from '../../../api/documents.ts'
import { useText } from '../../../core/i18n.ts'
import { IconButton } from '../../../ui/IconButton.tsx'
import { ContextMenu } from '../../../ui/menu/ContextMenu.tsx'
import type { MenuEntry } from '../../../ui/menu/entries.ts'
import { List } from '../../../ui/rows/List.tsx'
import { useNow } from '../../../ui/behaviour/useNow.ts'
import type { DocumentAbilities, DocumentActions } from '../../documents/public.ts'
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

interface OpenMenu {
  document: Document
  point: { x: number; y: number }
  row: HTMLElement
}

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

  const arriveAt = (row: HTMLElement) => {
    clearTimeout(rest.current)
    const document = documents[Number(row.dataset['index'])]
    if (!opensOnTheWay || way.current === 'none' || !document || document.id === currentId) return
    if (way.current === 'pressed') onOpen(document)
    else rest.current = setTimeout(() => onOpen(document), REST_MS)
  }

  const can = (document: Document) => {
    const archive = abilities.archive(document)
    return {
      approve: abilities.approve(document),
      archive,
      remove: archive || abilities.remove(document),
    }
  }
  const entriesFor = (document: Document): MenuEntry[] => {
    const may = can(document)
    const entries: (MenuEntry | false)[] = [
      {
        id: 'open-document',
        label: t('contextMenu.openDocument'),
        icon: <FileText size={14} aria-hidden />,
        onSelect: () => onOpen(document),
      },
      may.approve && {
        id: 'approve-document',
        label: t('docView.approve'),
        icon: <Check size={14} aria-hidden />,
        disabled: actions.isApproving(document.id),
        onSelect: () => void actions.approve(document),
      },
      may.remove && { id: 'document-separator', type: 'separator' },
      may.archive && {
        id: 'archive-document',
        label: t('common.archive'),
        icon: <Archive size={14} aria-hidden />,
        onSelect: () => void actions.archive(document),
      },
      may.remove && {
        id: 'delete-document',
        label: t('common.delete'),
        icon: <Trash2 size={14} aria-hidden />,
        danger: true,
        onSelect: () => onDelete(document),
      },
    ]
    return entries.filter((entry) => entry !== false)
  }
  return (
    <>
      {/* oxlint-disable-next-line jsx-a11y/no-static-element-interactions -- the list inside has the keys */}
      <div
        className="min-h-0 flex-1"
        onKeyDownCapture={({ key, repeat }) => {
          way.current = !WAY.test(key) ? 'none' : repeat ? 'held' : 'pressed'
        }}
        onPointerDownCapture={() => {
          way.current = 'none'
        }}
        onFocus={({ target }) => {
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
          actionsOf={(document) => {
            const may = can(document)
            return (
              <>
                {may.approve && (
                  <IconButton
                    size="sm"
                    icon={<Check />}
                    label={t('docView.approve')}
                    disabled={actions.isApproving(document.id)}
                    onClick={() => void actions.approve(document)}
                  />
                )}
                {may.archive && (
                  <IconButton
                    size="sm"
                    icon={<Archive />}
                    label={t('knowledge.archive')}
                    onClick={() => void actions.archive(document)}
                  />
                )}
                {may.remove && (
                  <IconButton
                    size="sm"
                    icon={<Trash2 />}
                    label={t('knowledge.delete')}
                    onClick={() => onDelete(document)}
                  />
                )}
              </>
            )
          }}
        >
          {(document) => <DocumentEntry document={document} now={now} />}
        </List>
      </div>
      {menu && (
        <ContextMenu
          open
          point={menu.point}
          items={entriesFor(menu.document)}
          ariaLabel={t('toolbar.moreActions')}
          triggerRef={{ current: menu.row }}
          reference={{
            kind: 'document',
            id: menu.document.id,
            name: menu.document.title,
            ...(menu.document.description && { summary: menu.document.description }),
            query: { document: menu.document.id },
          }}
          onClose={() => setMenu(null)}
        />
      )}
    </>
  )
}
