/*
 * Loads one conversation by the panel's id, draws its messages as bubbles and lets an
 * administrator delete it. The loaded record goes down to the view, and a press of its delete
 * button comes back up as the `doomed` state. That state alone opens the question, so the cloud is
 * asked to delete only once the question is confirmed. Afterwards the list of conversations is
 * marked stale, and a success closes the panels.
 */
import { Trash2 } from 'lucide-react'
import { useState } from 'react'
import {
  deleteAdminPellConversation,
  getAdminPellConversation,
  type PellConversation,
  type PellMessage,
} from '../../../api/admin-pell.ts'
import { usePanelStack } from '../../../contexts/panel-stack.tsx'
import type { PanelProps } from '../../../core/features.ts'
import { useText } from '../../../core/i18n.ts'
import { PanelHeader } from '../../../shell/panels/PanelHeader.tsx'
import { Badge } from '../../../ui/Badge.tsx'
import { Button } from '../../../ui/Button.tsx'
import { changeOnce } from '../../../ui/forms/change-once.ts'
import { formatTime } from '../../../ui/format/date-format.ts'
import { useAdminLoad } from '../data/use-admin-load.ts'
import { PanelContent } from '../kit/PanelContent.tsx'
import { pellCommandLabel } from './commands.ts'
import { usePellCache } from './data.ts'
import { PellDeletion, type Doomed } from './PellDeletion.tsx'

/** What anybody on the internet wrote: plain text, never markup, links or images. */
function Message({ role, content, mood, command, createdAt }: PellMessage) {
  const t = useText()
  // Two sides only: whatever role isn't 'user' gets the assistant's label, colours and place at
  // the start of the row.
  const isVisitor = role === 'user'
  return (
    <li className={`grid max-w-[85%] gap-1 ${isVisitor ? 'justify-items-end justify-self-end' : 'justify-self-start'}`}>
      <p
        className={`w-fit rounded-lg border px-3 py-2 leading-5 wrap-anywhere whitespace-pre-wrap select-text ${isVisitor ? 'border-accent/24 bg-accent/8' : 'border-line bg-elevated'}`}
      >
        {content}
      </p>
      <p className="flex flex-wrap items-center gap-1.5 text-xs text-muted">
        <span className="font-medium">{t(isVisitor ? 'admin.pell.visitor' : 'admin.pell.assistant')}</span>
        {mood && <Badge>{mood}</Badge>}
        {command && <Badge variant="ai">{pellCommandLabel(command, t)}</Badge>}
        <time dateTime={createdAt}>{formatTime(createdAt, { hour: '2-digit', minute: '2-digit' })}</time>
      </p>
    </li>
  )
}

/**
 * The id stands in for a name here: it heads the view and is also the label in the deletion
 * question, so the administrator can compare the two.
 */
function Conversation({ conversation, onDelete }: { conversation: PellConversation; onDelete(doomed: Doomed): void }) {
  const t = useText()
  // `messageCount` is the record's own figure and isn't counted from `messages`. A missing locale
  // or page shows as a dash.
  const { id, locale, pagePath, messageCount, messages } = conversation
  return (
    <>
      <div className="flex items-start gap-3">
        <div className="min-w-0 flex-1">
          <p className="truncate font-mono text-xs select-text">{id}</p>
          <p className="text-xs text-muted">
            {locale?.toUpperCase() ?? '—'} · {pagePath ?? '—'} · {t('admin.pell.messageCount', { count: messageCount })}
          </p>
        </div>
        <Button variant="danger" size="sm" onClick={() => onDelete({ id, label: id })}>
          <Trash2 size={14} aria-hidden />
          {t('admin.pell.delete')}
        </Button>
      </div>
      <ul className="grid gap-4 border-t border-line pt-4">
        {messages.map((message) => (
          <Message key={message.id} {...message} />
        ))}
      </ul>
    </>
  )
}

/** One conversation of a visitor with the assistant. */
export default function PellConversationPanel({ id }: PanelProps) {
  const t = useText()
  const { closeAll } = usePanelStack()
  const { reload } = usePellCache()
  // Null keeps the question shut. Cancelling and a successful removal both come back to null
  // through `onClose`.
  const [doomed, setDoomed] = useState<Doomed | null>(null)
  // The id belongs to the key, so each conversation has its own cached result. The key says
  // 'conversation' in the singular: query keys match part by part, so reloading 'conversations'
  // below doesn't fetch this one again.
  const load = useAdminLoad(['pell', 'conversation', id], () => getAdminPellConversation(id), 'admin.pell.loadError')
  return (
    <>
      <PanelHeader title={t('admin.pell.conversation')} />
      <PanelContent load={load} missing={t('admin.pell.conversationMissing')}>
        {(conversation) => <Conversation conversation={conversation} onDelete={setDoomed} />}
      </PanelContent>
      <PellDeletion
        doomed={doomed}
        remove={async (conversationId) => {
          // The deletion counts as done when reading the conversation gives null. The `finally`
          // reloads the list after a failure too, since the list may be out of date either way,
          // and it passes the error on, so the question can show it. `void` keeps the dialog from
          // waiting for that reload.
          await changeOnce(() => deleteAdminPellConversation(conversationId), {
            read: () => getAdminPellConversation(conversationId),
            isDone: (now) => now === null,
          }).finally(() => void reload('conversations'))
        }}
        onClose={() => setDoomed(null)}
        onRemoved={closeAll}
      />
    </>
  )
}
