/*
 * Puts together the page for someone without a mailbox: the way to connect an account, the latest
 * notice, a hint on encryption and a fold with the legal hold export. What happens while
 * connecting is handled by `connecting`, whose callbacks are passed on to the chooser. The page
 * itself keeps no state.
 */
import { LockKeyhole, Mailbox } from 'lucide-react'
import { useText } from '../../core/i18n.ts'
import { Callout } from '../../ui/layout/Callout.tsx'
import { Fold } from '../../ui/layout/Fold.tsx'
import { MailLegalHoldExportPanel } from './cases/LegalHold.tsx'
import { MailAccountConnectChooser } from './connect/MailAccountConnectChooser.tsx'
import type { Connecting } from './connect/useConnecting.ts'
import { useMailPlace } from './place.ts'
import { useSaid } from './view/words.tsx'

/** Before there is any mail: how to get some. */
export function NoMailbox({ connecting }: { connecting: Connecting }) {
  const t = useText()
  // Decides between the chooser and a callout that explains who may connect. The rest of the page,
  // with the legal hold panel, is drawn either way.
  const { mayConnect } = useMailPlace()
  // Its error is shown only when `connecting` has none of its own. Its notice fills the status
  // line, which takes no room while empty.
  const said = useSaid()
  return (
    <div className="relative min-h-0 flex-1 overflow-y-auto">
      <div className="mx-auto grid max-w-110 gap-5 px-4 py-10">
        <div className="flex items-start gap-3">
          <span className="grid size-10 shrink-0 place-items-center rounded-lg border border-line bg-elevated text-muted">
            <Mailbox size={18} aria-hidden />
          </span>
          <div>
            <h2 className="text-base font-semibold">{t('mail.emptyTitle')}</h2>
            <p className="mt-0.5 text-muted">{t('mail.emptyHint')}</p>
          </div>
        </div>
        {mayConnect ? (
          <MailAccountConnectChooser
            error={connecting.error || said.error}
            onOAuth={connecting.chosen}
            onConnected={connecting.connected}
          />
        ) : (
          <Callout>{t('mail.connectAdminOnly')}</Callout>
        )}
        <p role="status" className="text-success empty:hidden">
          {said.notice}
        </p>
        <p className="flex items-center gap-2 text-xs text-muted">
          <LockKeyhole size={14} aria-hidden className="shrink-0" />
          {t('mail.encryptedHint')}
        </p>
        <Fold title={t('mail.caseManagement.holdSectionTitle')}>
          <p className="mb-3 text-xs text-muted">{t('mail.caseManagement.holdSectionHint')}</p>
          <MailLegalHoldExportPanel />
        </Fold>
      </div>
    </div>
  )
}
