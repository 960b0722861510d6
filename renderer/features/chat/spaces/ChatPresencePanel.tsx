/*
 * Lists who takes part in a conversation, each with a face, a name and a presence dot. The body
 * shows one state at a time: loading comes first, then failure, then the list, which may carry a
 * warning that it is partial. Clicks and context menus are only reported through onOpen and
 * onMenu; the panel keeps no state of its own.
 */
import { Bot, Users, Wrench } from 'lucide-react'
import type { MouseEvent } from 'react'
import { useText } from '../../../core/i18n.ts'
import { UserAvatar } from '../../../ui/people/UserAvatar.tsx'
import { Spinner } from '../../../ui/Spinner.tsx'
import type { ChatRosterEntry, MenuTarget } from '../contract.ts'
import { PresenceDot } from './PresenceDot.tsx'

/**
 * People get an avatar seeded with their user id, agents a robot and every other kind a wrench.
 * The name comes separately, because for the reader the entry's name is not the one the avatar
 * should be drawn from.
 */
function Face({ entry, name }: { entry: ChatRosterEntry; name: string }) {
  return (
    <span className="relative shrink-0">
      {entry.kind === 'human' ? (
        <UserAvatar name={name} seed={entry.userId} />
      ) : (
        <span
          aria-hidden
          className={`grid size-6 place-items-center rounded-full ${entry.kind === 'agent' ? 'bg-ai/15 text-ai' : 'bg-hover text-muted'}`}
        >
          {entry.kind === 'agent' ? <Bot size={13} /> : <Wrench size={12} />}
        </span>
      )}
      <PresenceDot kind={entry.kind} busy={entry.busy} />
    </span>
  )
}

interface Props {
  /** The list calls the reader "You". */
  own: { id: string; name: string }
  /**
   * Drawn in the order given. The head shows their number, and it does so after a failure too,
   * once loading is over.
   */
  entries: ChatRosterEntry[]
  /**
   * Wins over hasFailed: while a new attempt loads, an earlier failure is not shown.
   */
  isLoading: boolean
  /**
   * Hides the list entirely, unlike isPartial, which only puts a warning above it.
   */
  hasFailed: boolean
  /** Nobody knows which agents are at work. */
  isPartial: boolean
  /**
   * Narrows the rows and drops the line of detail under each name.
   */
  isDense: boolean
  /** At the other end of the open direct conversation. */
  openUserId: string | undefined
  /**
   * Called only for entries with canDm. The other rows are marked aria-disabled instead of
   * disabled, so they can still be focused and show their title and menu.
   */
  onOpen(entry: ChatRosterEntry): void
  /**
   * Gets the entry when a row was hit, and 'empty-members' for a context menu anywhere else in the
   * panel.
   */
  onMenu(event: MouseEvent, target: MenuTarget): void
}

/** Who takes part in the conversation. A click opens a direct one. */
export function ChatPresencePanel({
  own,
  entries,
  isLoading,
  hasFailed,
  isPartial,
  isDense,
  openUserId,
  ...hands
}: Props) {
  const t = useText()
  // The rest holds just these two callbacks, as every other prop is taken out by name above.
  const { onOpen, onMenu } = hands
  return (
    // oxlint-disable-next-line jsx-a11y/no-noninteractive-element-interactions -- the header has buttons for the same
    <aside
      aria-label={t('appChat.presenceTitle')}
      className="flex min-h-0 flex-1 flex-col"
      onContextMenu={(event) => onMenu(event, { type: 'empty-members' })}
    >
      <header className="flex h-11 shrink-0 items-center gap-2 px-3 text-xs text-muted">
        <Users size={14} aria-hidden />
        <h2 className="font-semibold text-ink">{t('appChat.presenceTitle')}</h2>
        <span className="ml-auto truncate tabular-nums">{isLoading ? t('common.loading') : entries.length}</span>
      </header>
      <div className="relative min-h-0 flex-1 overflow-y-auto px-2 pb-3 text-xs leading-4.5 text-muted">
        {isLoading && (
          <p role="status" className="flex items-center gap-2 px-1 py-2">
            <Spinner />
            {t('appChat.presenceLoading')}
          </p>
        )}
        {!isLoading && hasFailed && <p role="alert">{t('appChat.presenceUnavailable')}</p>}
        {!isLoading && !hasFailed && (
          <>
            {isPartial && (
              <p role="alert" className="px-1 pb-2 text-warning">
                {t('appChat.presencePartialUnavailable')}
              </p>
            )}
            {!entries.length && <p className="px-1">{t('appChat.presenceEmpty')}</p>}
            <ul className="grid gap-px">
              {entries.map((entry) => (
                <li key={entry.id}>
                  <button
                    type="button"
                    title={t(entry.canDm ? 'appChat.openDmWith' : 'appChat.participantInfo', {
                      name: entry.name,
                    })}
                    aria-disabled={!entry.canDm}
                    aria-pressed={entry.canDm ? entry.userId === openUserId : undefined}
                    onClick={() => entry.canDm && onOpen(entry)}
                    onContextMenu={(event) => {
                      // Otherwise the event would climb to the aside, whose handler would call
                      // onMenu again with 'empty-members' in place of this member.
                      event.stopPropagation()
                      onMenu(event, { type: 'member', entry })
                    }}
                    className={`flex w-full items-center gap-2.5 rounded-md px-1.5 text-left ${isDense ? 'py-1' : 'py-1.5'} ${entry.canDm ? 'hover:bg-hover' : 'cursor-default'} ${entry.userId === openUserId ? 'bg-press' : ''}`}
                  >
                    <Face entry={entry} name={entry.userId === own.id ? own.name : entry.name} />
                    <span className="grid min-w-0">
                      <span className="truncate text-sm text-ink">{entry.name}</span>
                      {!isDense && <span className="truncate text-2xs text-faint">{entry.detail}</span>}
                    </span>
                  </button>
                </li>
              ))}
            </ul>
          </>
        )}
      </div>
    </aside>
  )
}
