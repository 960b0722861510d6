import { useState } from 'react'
import type { MailDraft } from '../../../api/mail-records.ts'

interface Opened {
  point: { x: number; y: number }
  /** Gets the focus back. */
  trigger: HTMLElement | null
}
export type OpenMenu = Opened &
  ({ kind: 'thread'; threadId: string } | { kind: 'move'; threadIds: string[] } | { kind: 'draft'; draftId: string })

/** The one menu that is open over the mail, and the draft that is about to be deleted. */
export function useMailMenus() {
  const [menu, setMenu] = useState<OpenMenu | null>(null)
  const [draftToDelete, askToDelete] = useState<MailDraft | null>(null)
  return {
    menu,
    close: () => setMenu(null),
    openThread: (menuOf: Opened & { threadId: string }) => setMenu({ kind: 'thread', ...menuOf }),
    openMove: (menuOf: Opened & { threadIds: string[] }) => setMenu({ kind: 'move', ...menuOf }),
    openDraft: (menuOf: Opened & { draftId: string }) => setMenu({ kind: 'draft', ...menuOf }),
    draftToDelete,
    askToDelete,
  }
}

export type MailMenus = ReturnType<typeof useMailMenus>
