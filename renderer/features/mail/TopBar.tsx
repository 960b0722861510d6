/*
 * Draws the bar above the mail page: the account picker, the sync button with its status line, and
 * the buttons for a new mailbox, the settings and a new message. Account, sync state, notices and
 * rights come from the mail contexts, while opening panels and composing is left to callbacks of
 * the page. The rights decide which buttons exist at all; without the right to write, a read-only
 * badge stands in for settings and compose.
 */
import { Eye, MailPlus, Pencil, RefreshCw, Settings2 } from 'lucide-react'
import { useText } from '../../core/i18n.ts'
import { phrase } from '../../core/names.ts'
import { Badge } from '../../ui/Badge.tsx'
import { Button } from '../../ui/Button.tsx'
import { oneStop } from '../../ui/behaviour/roving.ts'
import { IconButton } from '../../ui/IconButton.tsx'
import { SelectField } from '../../ui/select/SelectField.tsx'
import { Spinner } from '../../ui/Spinner.tsx'
import { Tooltip } from '../../ui/Tooltip.tsx'
import { mailProviderLabelKey, nameOfAccount } from './logic/threads.ts'
import { useMailPlace } from './place.ts'
import type { MailActions } from './view/actions.ts'
import { useOpenThread } from './view/list.tsx'
import { useMailbox } from './view/mailbox.tsx'
import { useSync } from './view/sync.ts'
import { useSaid } from './view/words.tsx'
import { useWriting } from './view/writing.tsx'

/**
 * The bar keeps no state. Whether the settings are open is told from outside, so the pressed look
 * of their button follows the page even when something else closes them.
 */
interface Props {
  actions: MailActions
  areSettingsOpen: boolean
  onToggleSettings(): void
  onAddMailbox(): void
  onCompose(): void
}

export function TopBar({ actions, areSettingsOpen, onToggleSettings, onAddMailbox, onCompose }: Props) {
  const t = useText()
  const place = useMailPlace()
  const { accounts, account, folders } = useMailbox()
  // A notice wins over the sync text. With a notice during a sync, the notice shows in the success
  // colour at any width; without one, the sync text shows only when the bar is wide.
  const { notice } = useSaid()
  // Switching accounts goes through the open-thread context rather than the mailbox, as the thread
  // in the reader belongs to the account being left.
  const { chooseAccount } = useOpenThread()
  const { writing } = useWriting()
  // The sync button is not disabled while a sync runs, so it keeps the keyboard focus; its click
  // handler does the guarding. A click does nothing during a sync or while there are no folders.
  const { isSyncing, sync } = useSync()
  return (
    <div className="@container shrink-0 border-b border-line">
      <div className="flex min-h-12 flex-wrap items-center gap-2 px-4 py-2">
        <SelectField
          ariaLabel={t('mail.account')}
          value={account?.id}
          options={accounts.map((mailAccount) => ({
            value: mailAccount.id,
            label: nameOfAccount(mailAccount),
            description: phrase(t(mailProviderLabelKey(mailAccount.provider)), ' · ', mailAccount.email),
          }))}
          onChange={(id) => void chooseAccount(id)}
          dropdownMinWidth={260}
          className="w-56 max-w-full"
          triggerClassName="quillon-input quillon-input-compact"
        />
        <div {...oneStop} role="toolbar" aria-label={t('mail.account')} className="contents">
          <Button
            variant="ghost"
            size="sm"
            aria-busy={isSyncing}
            onClick={() => !isSyncing && folders.length > 0 && void sync({ isAsked: true })}
          >
            <RefreshCw size={14} aria-hidden className={isSyncing ? 'animate-spin' : ''} />
            <span className="sr-only @2xl:not-sr-only">{t('mail.sync')}</span>
            {isSyncing && <span className="sr-only">{t('mail.syncingBackground')}</span>}
          </Button>
          <p role="status" className="min-w-0 flex-1 truncate text-xs text-muted">
            <span className={notice ? 'text-success' : 'hidden @5xl:inline'}>
              {notice || (isSyncing && t('mail.syncingBackground'))}
            </span>
          </p>
          <div className="flex gap-2 empty:hidden">
            {place.mayConnect && (
              <IconButton
                icon={<MailPlus />}
                label={t('mail.addMailbox')}
                tooltipPosition="bottom"
                onClick={onAddMailbox}
              />
            )}
            {place.mayWrite && (
              <IconButton
                icon={<Settings2 />}
                label={t('mail.settingsTitle')}
                tooltipPosition="bottom"
                selected={areSettingsOpen}
                onClick={onToggleSettings}
              />
            )}
          </div>
          {place.mayWrite && (
            <Button
              className="ml-1"
              // The button that sends is the one to press.
              variant={writing ? 'secondary' : 'primary'}
              disabled={actions.isCreating}
              onClick={onCompose}
            >
              {actions.isCreating ? <Spinner /> : <Pencil size={14} aria-hidden />}
              {t(actions.isCreating ? 'mail.draftCreating' : 'mail.compose')}
            </Button>
          )}
        </div>
        {!place.mayWrite && (
          <Tooltip text={t('mail.readOnlyHint')} position="bottom">
            <Badge>
              <Eye aria-hidden />
              {t('mail.readOnly')}
            </Badge>
          </Tooltip>
        )}
      </div>
    </div>
  )
}
