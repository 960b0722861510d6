/*
 * Builds the context menus for threads, compose drafts and target folders, and asks before a draft
 * is deleted. The menus object holds which menu is open and which draft waits for an answer; the
 * entries are worked out from that, the loaded lists and the current folder on each render.
 * Choosing an entry calls into actions, opens a reply, or sets menus again, as when the thread
 * menu gives way to the folder menu.
 */
import {
  Archive,
  ArchiveRestore,
  Copy,
  Flag,
  FlagOff,
  FolderInput,
  Forward,
  Mail,
  MailOpen,
  MailWarning,
  Pencil,
  Pin,
  PinOff,
  Reply,
  ReplyAll,
  SquarePlus,
  Star,
  StarOff,
  Trash2,
} from 'lucide-react'
import type { MailDraft, MailReplyMode, MailThread } from '../../../api/mail-records.ts'
import { useText } from '../../../core/i18n.ts'
import { ConfirmDialog } from '../../../ui/ConfirmDialog.tsx'
import { useSubmission } from '../../../ui/forms/useSubmission.ts'
import { ContextMenu } from '../../../ui/menu/ContextMenu.tsx'
import type { MenuAction, MenuEntry } from '../../../ui/menu/entries.ts'
import { isFiledHere } from '../logic/threads.ts'
import { useMailPlace } from '../place.ts'
import type { MailActions } from './actions.ts'
import type { MailMenus, OpenMenu } from './menus.ts'
import { useDraftList } from './drafts.tsx'
import { useOpenThread } from './list.tsx'
import { useMailbox } from './mailbox.tsx'
import { useThreadData } from './threads.tsx'

const ANSWERS: Record<MailReplyMode, typeof Reply> = { reply: Reply, replyAll: ReplyAll, forward: Forward }
const line = (id: string): MenuEntry => ({ id, type: 'separator' })
/**
 * Gives an array to spread, empty when the condition fails. The entries are built before the
 * condition is looked at, so their arguments must be valid in either case.
 */
const when = <Entry,>(holds: unknown, ...entries: Entry[]) => (holds ? entries : [])

interface Props {
  actions: MailActions
  menus: MailMenus
  onLink(thread: MailThread): void
  onMakeCard(thread: MailThread): void
}

/** What can be done with a thread, wherever it is listed or read. */
function useThreadEntries({ actions, menus, onLink, onMakeCard }: Props) {
  const t = useText()
  const place = useMailPlace()
  const { folder, folders } = useMailbox()
  const { replyDrafts } = useDraftList()
  const { openReply } = useOpenThread()
  // Runs while the menu is drawn, so labels and disabled states follow the thread and the running
  // action even while the menu stays open.
  return (thread: MailThread, opened: OpenMenu): MenuEntry[] => {
    const isHere = isFiledHere(thread, place.projectId)
    // Answers belong to threads filed in this project. For a thread filed elsewhere the draft is
    // not looked up, so neither the answer entries nor the draft entries appear.
    const draft = isHere ? replyDrafts.get(thread.id) : undefined
    const isBusy = Boolean(actions.busy)
    const known = folder?.wellKnownName
    // Covers the actions that need nothing but the thread's id. They are disabled while another
    // action runs, because act would drop the request without a word.
    const act = (action: Parameters<MailActions['act']>[0], label: string, Icon: typeof Reply): MenuAction => ({
      id: action,
      label,
      icon: <Icon aria-hidden />,
      disabled: isBusy,
      onSelect: () => void actions.act(action, [thread.id]),
    })
    const answer = (mode: MailReplyMode, shortcut: string): MenuAction => {
      const Icon = ANSWERS[mode]
      return {
        id: mode,
        label: t(`mail.${mode}`),
        icon: <Icon aria-hidden />,
        shortcut,
        onSelect: () => openReply(mode, thread),
      }
    }
    const draftEntries = (begun: MailDraft): MenuEntry[] => {
      // A draft that carries no mode is treated as a plain reply, for the icon here and again when
      // it is reopened.
      const Icon = ANSWERS[begun.actionMode ?? 'reply']
      return [
        line('before-draft'),
        {
          id: 'resume-draft',
          label: t('mail.resumeDraft'),
          icon: <Icon aria-hidden />,
          onSelect: () => openReply(begun.actionMode ?? 'reply', thread),
        },
        {
          id: 'delete-draft',
          label: t('mail.deleteDraft'),
          icon: <Trash2 aria-hidden />,
          danger: true,
          // Only raises the question; the deletion itself starts from the dialog in MenuLayer.
          onSelect: () => menus.askToDelete(begun),
        },
      ]
    }
    const isUnread = thread.unreadCount > 0
    // Pin, importance and follow-up each show one of two opposite entries, depending on the
    // thread. Archive, move, junk and delete need an open folder and leave out the one the thread
    // is already in. In deleteditems, for instance, restore appears and delete doesn't, while
    // archive, move and junk remain.
    return [
      ...when(isHere, answer('reply', 'R'), answer('replyAll', 'A'), answer('forward', 'F')),
      ...(draft ? draftEntries(draft) : []),
      ...when(!isHere, {
        id: 'link',
        label: t(thread.primaryProject ? 'mail.moveToCase' : 'mail.linkToCase'),
        icon: <FolderInput aria-hidden />,
        disabled: isBusy,
        onSelect: () => onLink(thread),
      }),
      line('before-marks'),
      {
        ...act('markRead', t(isUnread ? 'mail.markRead' : 'mail.markUnread'), isUnread ? MailOpen : Mail),
        // Replaces the handler that act supplied. The id stays markRead for both labels, and
        // toggleRead picks the direction from the unread count and also makes the thread active.
        onSelect: () => void actions.toggleRead(thread),
      },
      thread.isPinned ? act('unpin', t('mail.unpin'), PinOff) : act('pin', t('mail.pin'), Pin),
      thread.importance === 'high'
        ? act('normal', t('mail.markNormal'), StarOff)
        : act('important', t('mail.markImportant'), Star),
      thread.followUpStatus === 'flagged'
        ? act('clearFollow', t('mail.clearFollowUp'), FlagOff)
        : act('follow', t('mail.followUp'), Flag),
      ...when(folder && known !== 'archive', act('archive', t('mail.archive'), Archive)),
      ...when(folder, {
        id: 'move',
        label: t('mail.moveToFolder'),
        icon: <FolderInput aria-hidden />,
        disabled: isBusy || folders.length < 2,
        // Passes on the point and trigger of the present menu, so the folder list opens in the
        // same place and belongs to the same element.
        onSelect: () => menus.openMove({ threadIds: [thread.id], point: opened.point, trigger: opened.trigger }),
      }),
      ...when(isHere && place.mayAddCards, {
        id: 'create-card',
        label: t('mail.createTask'),
        icon: <SquarePlus aria-hidden />,
        onSelect: () => onMakeCard(thread),
      }),
      ...when(folder, line('before-removal')),
      ...when(known === 'deleteditems', act('restore', t('mail.restore'), ArchiveRestore)),
      ...when(folder && known !== 'junkemail', act('junk', t('mail.markJunk'), MailWarning)),
      ...when(folder && known !== 'deleteditems', { ...act('delete', t('mail.delete'), Trash2), danger: true }),
    ]
  }
}

/** The menus of the mail, and the question before a draft is deleted. */
export function MenuLayer(props: Props) {
  const { actions, menus } = props
  const t = useText()
  const mailbox = useMailbox()
  const { loaded } = useThreadData()
  const { drafts } = useDraftList()
  const threadEntries = useThreadEntries(props)
  const { menu, draftToDelete } = menus
  // Tied to whether a draft is waiting for an answer. Its error is drawn inside the dialog, next
  // to the question it concerns.
  const { error, submit } = useSubmission(draftToDelete !== null, 'mail.draftDeleteError', t('mail.deleteDraft'), {
    announces: true,
  })

  const draftEntries = (draft: MailDraft): MenuEntry[] => [
    {
      id: 'resume-compose-draft',
      label: t('mail.resumeDraft'),
      icon: <Pencil aria-hidden />,
      onSelect: () => actions.resume(draft),
    },
    {
      id: 'duplicate-compose-draft',
      label: t(actions.duplicatingId === draft.id ? 'mail.draftDuplicating' : 'mail.duplicateDraft'),
      icon: <Copy aria-hidden />,
      disabled: Boolean(actions.duplicatingId),
      // One copy at a time: the entry is disabled for all drafts while any is being duplicated,
      // but only the draft being copied shows the progress label.
      onSelect: () => void actions.duplicate(draft),
    },
    line('compose-draft-separator'),
    {
      id: 'delete-compose-draft',
      label: t('mail.deleteDraft'),
      icon: <Trash2 aria-hidden />,
      danger: true,
      onSelect: () => menus.askToDelete(draft),
    },
  ]
  // Offers the folders other than the open one and drafts. With inbox open among inbox, drafts and
  // archive, only archive is listed. The folder's id goes to act as the destination.
  const moveEntries = (threadIds: string[]): MenuEntry[] =>
    mailbox.folders
      .filter(({ id, wellKnownName }) => id !== mailbox.folder?.id && wellKnownName !== 'drafts')
      .map(({ id, displayName }) => ({
        id: `move-${id}`,
        label: displayName,
        icon: <FolderInput aria-hidden />,
        disabled: Boolean(actions.busy),
        onSelect: () => void actions.act('move', threadIds, id),
      }))

  const subjectOf = (subject: string) => ({ subject: subject || t('mail.noSubject') })
  // The open menu stores ids rather than records, so the current record is looked up each time.
  // The answer is null once the thread or draft has left its list.
  const shown = (opened: OpenMenu): { label: string; items: MenuEntry[] } | null => {
    switch (opened.kind) {
      case 'thread': {
        const thread = loaded.find(({ id }) => id === opened.threadId)
        return thread
          ? { label: t('mail.contextMenu', subjectOf(thread.subject)), items: threadEntries(thread, opened) }
          : null
      }
      case 'draft': {
        const draft = drafts.find(({ id }) => id === opened.draftId)
        return draft
          ? { label: t('mail.draftContextMenu', subjectOf(draft.subject)), items: draftEntries(draft) }
          : null
      }
      case 'move':
        return { label: t('mail.moveToFolder'), items: moveEntries(opened.threadIds) }
    }
  }
  // With null here no menu is drawn, although menus still holds one as open. The kind serves as
  // the key below, so going from thread to move mounts a new menu instead of reusing the old one.
  const content = menu && shown(menu)
  return (
    <>
      {menu && content && (
        <ContextMenu
          key={menu.kind}
          open
          point={menu.point}
          items={content.items}
          ariaLabel={content.label}
          triggerRef={{ current: menu.trigger }}
          widthClassName="w-64"
          onClose={menus.close}
        />
      )}
      <ConfirmDialog
        isOpen={draftToDelete !== null}
        danger
        title={t('mail.deleteDraftTitle')}
        message={t('mail.deleteDraftMessage')}
        confirmLabel={t('mail.deleteDraft')}
        onConfirm={() =>
          draftToDelete &&
          submit(
            // As it is listed by now: it may have changed since the question came up.
            () => actions.deleteDraft(drafts.find(({ id }) => id === draftToDelete.id) ?? draftToDelete),
            () => menus.askToDelete(null),
          )
        }
        onCancel={() => menus.askToDelete(null)}
      >
        {error && (
          <p role="alert" className="text-xs text-error">
            {error}
          </p>
        )}
      </ConfirmDialog>
    </>
  )
}
