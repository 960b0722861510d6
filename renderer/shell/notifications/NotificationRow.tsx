/*
 * Draws one notice as a list row: unread dot, icon, words, origin and time, with a switch for the
 * read state. The target is worked out once and used by both the link and the menu, so the two
 * can't lead to different places. The row changes nothing itself; following, toggling and the menu
 * are reported to the owner.
 */
import { Link, useLocation } from 'react-router'
import type { UserNotification } from '../../api/notifications.ts'
import { useText } from '../../core/i18n.ts'
import { formatDateTime, formatTimeAgo } from '../../ui/format/date-format.ts'
import { isContextMenuKey, keyboardMenuAnchor } from '../../ui/menu/keyboard.ts'
import { ReadToggle } from '../activity/ReadToggle.tsx'
import { appearance, ROW_ACTIONS } from '../activity/rows.ts'
import { useFramePlace } from '../frame/frame-place.ts'
import { noticeLook } from './notice-looks.ts'
import { notificationTarget } from './notice-target.ts'
import { attentionAction, attentionDetail, isAttention, metaText, notificationText } from './notice-texts.ts'
import type { MenuTarget } from './NoticeMenu.tsx'

interface Props {
  notice: UserNotification
  position: number
  wsBase: string
  isUnread: boolean
  onToggle(): void
  onFollow(): void
  onMenu(target: MenuTarget): void
}

/**
 * Picks between two layouts. An ordinary notice is one sentence with the actor in front; one that
 * calls for attention puts the task's title first and the action below it in its own tone.
 */
function NoticeWords({ notice }: { notice: UserNotification }) {
  const t = useText()
  // A name of blanks becomes empty here and is then left out like a missing one.
  const actor = notice.actorName?.trim()
  if (!isAttention(notice))
    return (
      <p
        className={`line-clamp-3 first-letter:uppercase ${notice.type === 'pipeline_notification' ? 'font-medium' : ''}`}
      >
        {actor && notice.type !== 'pipeline_notification' && <strong className="font-semibold">{actor} </strong>}
        {notificationText(notice, t)}
      </p>
    )
  // Read only past the early return, so these helpers see nothing but attention notices.
  const { key, tone } = attentionAction(notice)
  const detail = attentionDetail(notice)
  return (
    <>
      {actor && <p className="truncate text-xs text-muted">{actor}</p>}
      <p className="line-clamp-2 font-medium">{notice.taskTitle || t('common.untitled')}</p>
      <p className={`text-xs ${tone}`}>{t(key)}</p>
      {detail && <p className="line-clamp-2 text-xs text-muted">{detail}</p>}
    </>
  )
}

/**
 * The link's `after` layer stretches over the whole `li`, which is why that is `relative`: a click
 * beside the text still follows the notice. The read switch stands outside the link, so no button
 * is nested in an anchor.
 */
export function NotificationRow({ notice, position, wsBase, isUnread, ...on }: Props) {
  const t = useText()
  const { pathname, search } = useLocation()
  const { isInside } = useFramePlace()
  const { Icon, tint } = noticeLook(notice)
  const { className, style } = appearance(position)
  // Depends on the present path and query as well as on the notice, so it is worked out again
  // after each navigation.
  const target = notificationTarget(notice, { wsBase, inWorkspace: isInside, pathname, search })
  // A pipeline notice names its pipeline; if that text is empty, or for other types, the project's
  // name is used. With neither, the separating dot goes too.
  const origin = (notice.type === 'pipeline_notification' && metaText(notice, 'pipelineName')) || notice.projectName
  return (
    <li
      style={style}
      className={`group relative flex items-start gap-3 border-b border-line px-4 py-3 last:border-b-0 hover:bg-hover ${isUnread ? 'bg-accent/4' : ''} ${className}`}
    >
      {isUnread && <span aria-hidden className="absolute top-6.25 left-1.5 size-1.5 rounded-full bg-accent" />}
      <span className={`grid size-8 shrink-0 place-items-center rounded-md ${tint}`}>
        <Icon size={15} aria-hidden />
      </span>
      <Link
        to={target}
        onClick={on.onFollow}
        onContextMenu={(event) => {
          // Keeps the browser's own menu from opening over this one.
          event.preventDefault()
          on.onMenu({ notice, target, point: { x: event.clientX, y: event.clientY } })
        }}
        onKeyDown={(event) => {
          // Other keys pass untouched, so Enter still follows the link.
          if (!isContextMenuKey(event)) return
          event.preventDefault()
          // A key press has no pointer position, so the menu is anchored to the link itself.
          on.onMenu({ notice, target, point: keyboardMenuAnchor(event.currentTarget) })
        }}
        className="min-w-0 flex-1 leading-5 outline-none after:absolute after:inset-0 focus-visible:after:outline-2 focus-visible:after:-outline-offset-2 focus-visible:after:outline-focus"
      >
        <NoticeWords notice={notice} />
        <p className="mt-0.5 flex min-w-0 gap-1.5 text-2xs text-faint">
          {origin && (
            <>
              <span className="truncate">{origin}</span>
              <span aria-hidden>·</span>
            </>
          )}
          <time dateTime={notice.createdAt} title={formatDateTime(notice.createdAt)} className="shrink-0">
            {formatTimeAgo(notice.createdAt)}
          </time>
        </p>
      </Link>
      <span className={ROW_ACTIONS}>
        <ReadToggle
          isUnread={isUnread}
          about={notice.taskTitle || notificationText(notice, t)}
          onToggle={on.onToggle}
        />
      </span>
    </li>
  )
}
