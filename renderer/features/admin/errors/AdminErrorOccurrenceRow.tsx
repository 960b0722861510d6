/*
 * Shows one occurrence as a line of time and chips, with a part that folds out below it. The row
 * holds the open state and asks `hasDetails` whether there is anything to unfold; without that
 * there is no button, and so no way to open it. `Details` is mounted only while open, so the
 * context is turned into text only for rows that somebody unfolds. Workspace and user chips lead
 * to their own panels, the actor's is plain text.
 */
import { Layers, User } from 'lucide-react'
import { useId, useState, type ReactNode } from 'react'
import type { AdminErrorOccurrence } from '../../../api/error-issues.ts'
import { useText } from '../../../core/i18n.ts'
import { useNow } from '../../../ui/behaviour/useNow.ts'
import { FoldMark } from '../../../ui/FoldMark.tsx'
import { formatDateTime, formatTimeAgo } from '../../../ui/format/date-format.ts'
import { Tooltip } from '../../../ui/Tooltip.tsx'
import { useOpenPanels } from '../data/open-panels.ts'
import { hasDetails, isEmptyContext } from './occurrences.ts'
import { adminPersonName } from './vocabulary.ts'

/**
 * Shared by both forms of a chip, so that one that opens something and one that doesn't have the
 * same size and line up.
 */
const CHIP = 'inline-flex h-6 max-w-44 items-center gap-1.5 rounded-sm border border-line px-2 text-xs [&>svg]:size-3'

/**
 * With `onOpen` it is a real button that the keyboard reaches; without it a plain span, so that
 * nothing looks or acts as if it could be pressed. Long names are cut off by `truncate` within the
 * chip's greatest width.
 */
const Chip = ({ icon, onOpen, children }: { icon: ReactNode; onOpen?: () => void; children: string }) => {
  const words = <span className="truncate">{children}</span>
  if (!onOpen)
    return (
      <span className={`${CHIP} text-muted`}>
        {icon}
        {words}
      </span>
    )
  return (
    <button type="button" className={`${CHIP} transition hover:bg-hover`} onClick={onOpen}>
      {icon}
      {words}
    </button>
  )
}

/**
 * Keeps the line breaks of its text and scrolls within a limited height, so a long stack can't
 * push the other occurrences far down. Being focusable, it needs the role and the label to be
 * announced as something.
 */
const Block = ({ label, children }: { label: string; children: string }) => (
  <div className="grid gap-1">
    <p className="text-2xs font-semibold text-muted">{label}</p>
    <pre
      // oxlint-disable-next-line jsx-a11y/no-noninteractive-tabindex -- arrows scroll it
      tabIndex={0}
      role="region"
      aria-label={label}
      className="max-h-56 overflow-auto rounded-sm border border-line bg-floor p-2.5 font-mono text-2xs leading-4 select-text"
    >
      {children}
    </pre>
  </div>
)

/**
 * Each part shows only where it adds something. The message is left out when it is the very text
 * that stands above for the whole issue, and context and stack are left out when empty.
 */
function Details({ occurrence, sampleMessage }: Props) {
  const t = useText()
  const { message, traceId, route, code, context, stack } = occurrence
  // Pairs of label and value, without those that have no value: an occurrence with a trace id and
  // a code but no route gives two rows. With none left, the whole list is omitted.
  const facts = [
    [t('admin.errors.traceId'), traceId],
    [t('admin.errors.route'), route],
    [t('admin.errors.code'), code],
  ].filter(([, value]) => value)
  return (
    <div className="grid gap-2.5 pt-2">
      {message !== sampleMessage && <p className="wrap-anywhere whitespace-pre-wrap select-text">{message}</p>}
      {facts.length > 0 && (
        <dl className="grid grid-cols-[auto_minmax(0,1fr)] gap-x-3 gap-y-1 text-xs">
          {facts.map(([label, value]) => (
            <div key={label} className="contents">
              <dt className="text-muted">{label}</dt>
              <dd className="font-mono wrap-anywhere select-text">{value}</dd>
            </div>
          ))}
        </dl>
      )}
      {!isEmptyContext(context) && <Block label={t('admin.errors.context')}>{JSON.stringify(context, null, 2)}</Block>}
      {stack && <Block label={t('admin.errors.stack')}>{stack}</Block>}
    </div>
  )
}

interface Props {
  occurrence: AdminErrorOccurrence
  /** What stands above for all of them. */
  sampleMessage: string
}

/** One time that an error was met: when, where and by whom. */
export function AdminErrorOccurrenceRow({ occurrence, sampleMessage }: Props) {
  const t = useText()
  const now = useNow('minute')
  const panels = useOpenPanels()
  // Ties the button to the part that it unfolds. `aria-controls` names the id only while that part
  // is mounted, as it would otherwise point at nothing.
  const detailsId = useId()
  const [isOpen, setOpen] = useState(false)
  // These three are independent of each other and each may be missing; a chip appears only for
  // those that are there.
  const { createdAt, workspace, user, actor } = occurrence
  const unknown = t('admin.errors.unknownPerson')
  return (
    <li className="border-t border-line py-2.5">
      <div className="flex flex-wrap items-center gap-2">
        <Tooltip text={formatDateTime(createdAt)}>
          <time dateTime={createdAt} className="min-w-20 text-xs text-muted">
            {formatTimeAgo(createdAt, now)}
          </time>
        </Tooltip>
        {workspace && (
          <Chip
            icon={<Layers aria-hidden />}
            onOpen={() => panels.openWorkspace(workspace.id, workspace.name ?? undefined)}
          >
            {workspace.name ?? t('admin.errors.deletedWorkspace')}
          </Chip>
        )}
        {user && (
          <Chip icon={<User aria-hidden />} onOpen={() => panels.openUser(user.id)}>
            {adminPersonName(user, unknown)}
          </Chip>
        )}
        {actor && <Chip icon={<User aria-hidden />}>{adminPersonName(actor, unknown)}</Chip>}
        {hasDetails(occurrence, sampleMessage) && (
          <button
            type="button"
            aria-expanded={isOpen}
            aria-controls={isOpen ? detailsId : undefined}
            className="ml-auto inline-flex h-6 items-center gap-1.5 rounded-sm px-1.5 text-xs text-muted transition hover:bg-hover hover:text-ink"
            onClick={() => setOpen(!isOpen)}
          >
            <FoldMark isOpen={isOpen} />
            {t('admin.errors.occurrenceDetails')}
          </button>
        )}
      </div>
      {isOpen && (
        <div id={detailsId}>
          <Details occurrence={occurrence} sampleMessage={sampleMessage} />
        </div>
      )}
    </li>
  )
}
