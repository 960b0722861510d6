/*
 * Shows the subject of a conversation and the toolbar of what can be done with it. Two things
 * decide which buttons appear: the person's rights, and whether the thread is filed under this
 * project. Replying, analysing and making a card need a filed thread; otherwise a button offers to
 * link or move it here. Some buttons vanish in a narrow header. The buttons hold no state: they
 * call the shared actions, menus and writing state, or the callbacks of the reader.
 */
import {
  Archive,
  ArrowLeft,
  ChevronDown,
  ChevronUp,
  Ellipsis,
  FolderInput,
  Forward,
  Link2,
  Mail,
  MailOpen,
  Reply,
  ReplyAll,
  Sparkles,
  SquarePlus,
} from 'lucide-react'
import type { MouseEvent } from 'react'
import type { MailReplyMode, MailThread } from '../../../api/mail-records.ts'
import { useText } from '../../../core/i18n.ts'
import type { TextKey } from '../../../core/texts.ts'
import { Badge } from '../../../ui/Badge.tsx'
import { Button } from '../../../ui/Button.tsx'
import { oneStop } from '../../../ui/behaviour/roving.ts'
import { IconButton } from '../../../ui/IconButton.tsx'
import { keyboardMenuAnchor } from '../../../ui/menu/keyboard.ts'
import { Spinner } from '../../../ui/Spinner.tsx'
import { Tooltip } from '../../../ui/Tooltip.tsx'
import { isFiledHere } from '../logic/threads.ts'
import { useMailPlace } from '../place.ts'
import type { MailActions } from '../view/actions.ts'
import type { MailMenus } from '../view/menus.ts'
import { useOpenThread, useStep, useThreadList } from '../view/list.tsx'
import { useMailbox } from '../view/mailbox.tsx'
import { useThreadData } from '../view/threads.tsx'
import { useWriting } from '../view/writing.tsx'

/** Where there is little room, the menu alone has it. */
const WIDE = 'hidden @2xl:inline-grid'
/** As wide as all that a conversation filed here offers: the way to the next one stays under the pointer. */
const STEADY = { writer: 'min-w-55 @2xl:min-w-106 @4xl:min-w-129', reader: '@4xl:min-w-40' }

/**
 * The three callbacks take no thread, as the caller has bound them to the one shown.
 */
interface Props {
  thread: MailThread
  actions: MailActions
  menus: MailMenus
  onLink(): void
  onMakeCard(): void
  onAnalyze(): void
  isAnalyzing: boolean
}

/**
 * Steps through the threads as the list shows them, filters and order included, and not as they
 * were loaded.
 */
function Navigation({ thread }: Pick<Props, 'thread'>) {
  const t = useText()
  const { visible } = useThreadList()
  const { writing } = useWriting()
  const step = useStep()
  // -1 when the open thread is not in the visible list, for instance because a filter hides it.
  const at = visible.findIndex(({ id }) => id === thread.id)
  // An open reply blocks stepping, so that nobody leaves the thread in the middle of a draft.
  // Other kinds of writing do not block it here.
  const isWriting = writing?.kind === 'reply'
  // `by` is the step in the visible list, -1 up and 1 down. `key` is merely shown in the tooltip;
  // the key press itself is not handled here.
  const button = (by: 1 | -1, label: TextKey, last: TextKey, key: string, Icon: typeof ChevronUp) => {
    // With three threads and the last one open, `at` is 2 and `visible[3]` is undefined, so there
    // is no next. The check for `at >= 0` matters: for a hidden thread -1 + 1 is 0, and the button
    // would lead to the first row.
    const hasNext = at >= 0 && visible[at + by] !== undefined
    // Passed on as `aria-disabled` and not as `disabled`, so the button can still take focus and
    // explain itself in its tooltip. It also still receives clicks, which is why `onClick` checks
    // this again.
    const isOff = isWriting || !hasNext
    // The draft comes first as a reason, then the label with its key, then the words for the end
    // of the list.
    const hint = isWriting ? t('mail.closeDraftBeforeNavigation') : hasNext ? `${t(label)} · ${key}` : t(last)
    return (
      <IconButton
        icon={<Icon />}
        label={t(label)}
        tooltip={hint}
        tooltipPosition="bottom"
        aria-disabled={isOff}
        className={isOff ? 'opacity-40' : ''}
        onClick={() => !isOff && step(by)}
      />
    )
  }
  // `mr-auto` gives the spare width of the toolbar to the space after these two buttons, so they
  // keep to its left edge however many actions follow.
  return (
    <div data-steps role="group" aria-label={t('mail.threadNavigation')} className="mr-auto flex">
      {button(-1, 'mail.previousConversation', 'mail.firstConversation', 'K', ChevronUp)}
      {button(1, 'mail.nextConversation', 'mail.lastConversation', 'J', ChevronDown)}
    </div>
  )
}

/**
 * `tell` gathers the remaining props: the three callbacks and `isAnalyzing`.
 */
export function ReaderHeader({ thread, actions, menus, ...tell }: Props) {
  const t = useText()
  const place = useMailPlace()
  const { folder } = useMailbox()
  // With 'all', filed and unfiled threads follow one another and the number of buttons changes
  // from one to the next. The toolbar then gets its minimum width, which differs for writers and
  // readers.
  const { scope } = useThreadData()
  const { setReaderOpen, openReply } = useOpenThread()
  // Gives a promise. The back button waits for it and closes the reader only if it yields true, so
  // a draft that could not be saved stays in view.
  const { leaveWriting } = useWriting()
  // True for the primary project alone. A thread that merely refers to this project still gets the
  // button to link or move it.
  const isHere = isFiledHere(thread, place.projectId)
  const isUnread = thread.unreadCount > 0
  // The menus are shared, so kind and thread are both compared. While this is true the button
  // reports itself as expanded and drops its tooltip, which would otherwise lie over the menu.
  const isMenuOpen = menus.menu?.kind === 'thread' && menus.menu.threadId === thread.id
  // The mode serves twice, as the argument for the reply and as the end of the text key: 'forward'
  // is labelled with `mail.forward`.
  const answer = (mode: MailReplyMode, key: string, Icon: typeof Reply) => (
    <IconButton
      icon={<Icon />}
      label={t(`mail.${mode}`)}
      tooltip={`${t(`mail.${mode}`)} · ${key}`}
      tooltipPosition="bottom"
      onClick={() => openReply(mode, thread)}
    />
  )
  // `point` is where the menu opens, and `trigger` the element it belongs to. Both ways in, the
  // button and the right click, pass through here, and without the right to write neither opens
  // anything.
  const openMenu = (point: { x: number; y: number }, trigger: HTMLElement) =>
    place.mayWrite && menus.openThread({ threadId: thread.id, point, trigger })
  const onContextMenu = (event: MouseEvent<HTMLElement>) => {
    // Returns before `preventDefault`, so people who only read keep the browser's own menu.
    if (!place.mayWrite) return
    event.preventDefault()
    // The trigger is the region around the whole conversation and not the header, which cannot
    // take focus; the region can, through its `tabIndex` of -1. The `!` relies on this header
    // being drawn inside such a region, as the reader does.
    openMenu({ x: event.clientX, y: event.clientY }, event.currentTarget.closest<HTMLElement>('[role="region"]')!)
  }
  return (
    <header
      onContextMenu={onContextMenu}
      className="@container flex min-h-14 shrink-0 items-center gap-2 border-b border-line pr-4 pl-6 max-sm:pl-3"
    >
      <span className="mail-back">
        <IconButton
          icon={<ArrowLeft />}
          label={t('mail.backToList')}
          onClick={() => void leaveWriting().then((isSaved) => isSaved && setReaderOpen(false))}
        />
      </span>
      <div className="min-w-0 flex-1">
        <h2 className="truncate text-base leading-5 font-semibold">{thread.subject || t('mail.noSubject')}</h2>
        <p className="truncate text-xs leading-4 text-muted">{thread.account.email}</p>
      </div>
      <div
        {...oneStop}
        role="toolbar"
        aria-label={t('mail.threadActions')}
        className={`flex shrink-0 items-center gap-0.5 ${scope === 'all' ? STEADY[place.mayWrite ? 'writer' : 'reader'] : ''}`}
      >
        <Navigation thread={thread} />
        {place.mayWrite && isHere && (
          <>
            <span aria-hidden className="mx-1.5 h-5 w-px bg-line-strong" />
            <Tooltip text={`${t('mail.reply')} · R`} position="bottom">
              <Button
                variant="secondary"
                size="sm"
                aria-label={t('mail.reply')}
                className="mr-1 @max-2xl:px-2!"
                onClick={() => openReply('reply', thread)}
              >
                <Reply size={14} aria-hidden />
                <span className="@max-2xl:hidden">{t('mail.reply')}</span>
              </Button>
            </Tooltip>
            <span className="hidden @2xl:flex">
              {answer('replyAll', 'A', ReplyAll)}
              {answer('forward', 'F', Forward)}
            </span>
          </>
        )}
        {place.mayWrite && (
          <IconButton
            icon={
              actions.busy === 'markRead' || actions.busy === 'markUnread' ? (
                <Spinner />
              ) : isUnread ? (
                <MailOpen />
              ) : (
                <Mail />
              )
            }
            label={t(isUnread ? 'mail.markRead' : 'mail.markUnread')}
            tooltipPosition="bottom"
            aria-busy={actions.busy === 'markRead' || actions.busy === 'markUnread'}
            onClick={() => void actions.toggleRead(thread)}
          />
        )}
        {place.mayWrite && folder && folder.wellKnownName !== 'archive' && (
          <span className={WIDE}>
            <IconButton
              icon={<Archive />}
              label={t('mail.archive')}
              tooltipPosition="bottom"
              disabled={Boolean(actions.busy)}
              onClick={() => void actions.act('archive', [thread.id])}
            />
          </span>
        )}
        {place.mayWrite && isHere && (
          <IconButton
            icon={tell.isAnalyzing ? <Spinner /> : <Sparkles />}
            label={t('mail.ai.analyzeAction')}
            tooltipPosition="bottom"
            className="text-ai!"
            disabled={tell.isAnalyzing}
            onClick={tell.onAnalyze}
          />
        )}
        {place.mayAddCards && isHere && (
          <span className={WIDE}>
            <IconButton
              icon={<SquarePlus />}
              label={t('mail.createTask')}
              tooltipPosition="bottom"
              onClick={tell.onMakeCard}
            />
          </span>
        )}
        {isHere && (
          <span className="hidden @4xl:inline-flex">
            <Badge variant="accent">
              <Link2 aria-hidden />
              {t('mail.linkedToCase')}
            </Badge>
          </span>
        )}
        {!isHere && place.mayWrite && (
          <Button
            variant="secondary"
            size="sm"
            aria-label={t(thread.primaryProject ? 'mail.moveToCase' : 'mail.linkToCase')}
            className="mx-1"
            disabled={actions.busy === 'link'}
            onClick={tell.onLink}
          >
            {actions.busy === 'link' ? <Spinner /> : <FolderInput size={14} aria-hidden />}
            <span className="@max-2xl:hidden">{t(thread.primaryProject ? 'mail.moveToCase' : 'mail.linkToCase')}</span>
          </Button>
        )}
        {place.mayWrite && (
          <IconButton
            icon={<Ellipsis />}
            label={t('mail.moreActions')}
            tooltipPosition="bottom"
            aria-haspopup="menu"
            aria-expanded={isMenuOpen}
            {...(isMenuOpen && { tooltip: false as const })}
            onClick={({ currentTarget }) => openMenu(keyboardMenuAnchor(currentTarget), currentTarget)}
          />
        )}
      </div>
    </header>
  )
}
