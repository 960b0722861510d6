/*
 * Lays out the mail settings as one scrolling page under a fixed header. It holds no state of its
 * own: it hands the account to the sections that need it, and leaving goes through the shared
 * `connecting` object.
 */
import { ArrowLeft } from 'lucide-react'
import { useText } from '../../../core/i18n.ts'
import { IconButton } from '../../../ui/IconButton.tsx'
import { Fold } from '../../../ui/layout/Fold.tsx'
import { Triage } from './Triage.tsx'
import { MailCaseManagementPanel } from '../cases/MailCaseManagementPanel.tsx'
import type { Connecting } from '../connect/useConnecting.ts'
import { AgentAccess } from './AgentAccess.tsx'
import { Mailboxes } from './Mailboxes.tsx'
import { MailPreferencesForm } from './MailPreferencesForm.tsx'

/**
 * `connecting` serves two ends: the back button closes the settings with it, and the mailbox list
 * uses it to connect and reconnect.
 */
interface Props {
  /** The mailbox to show first. */
  accountId: string
  /**
   * Passed on to the agent section as `takesFocus`, for when the settings were opened for the sake
   * of the agents. It doesn't change which sections are shown or their order.
   */
  focusesAgents: boolean
  connecting: Connecting
}

/** Everything that can be set about mail, in place of the list and the reader. */
export default function MailSettingsPanel({ accountId, focusesAgents, connecting }: Props) {
  const t = useText()
  return (
    <div className="flex min-h-0 flex-1 flex-col">
      <header className="flex min-h-14 shrink-0 items-center gap-2 border-b border-line px-4">
        <IconButton
          icon={<ArrowLeft />}
          label={t('mail.settings.backToMail')}
          onClick={() => connecting.setSettings(null)}
        />
        <h2 className="text-base font-semibold">{t('mail.settingsTitle')}</h2>
      </header>
      <div data-mail-scroller className="relative min-h-0 flex-1 overflow-y-auto">
        <div className="mx-auto grid max-w-3xl gap-8 px-6 py-6 max-sm:px-4">
          <Mailboxes accountId={accountId} connecting={connecting} />
          <AgentAccess accountId={accountId} takesFocus={focusesAgents} />
          <MailPreferencesForm />
          <Triage />
          <Fold level={3} title={t('mail.caseManagement.holdSectionTitle')}>
            <MailCaseManagementPanel />
          </Fold>
        </div>
      </div>
    </div>
  )
}
