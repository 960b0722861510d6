/*
 * Shows the rows that act on an agent as a whole: issue a new token, pause or reactivate, and
 * archive. Each row starts its work through a hook and keeps no state of its own. Two pieces of
 * local state decide which dialog is open: a token that has been issued opens the token dialog,
 * and a click on the archive row opens a confirmation, which then does the archiving.
 */
import { Archive, KeyRound, Pause, Play, RefreshCw } from 'lucide-react'
import { useState, type ReactNode } from 'react'
import { useNavigate } from 'react-router'
import type { Agent } from '../../../api/agents.ts'
import { useText } from '../../../core/i18n.ts'
import { SectionHeading } from '../../../ui/layout/SectionHeading.tsx'
import { Surface } from '../../../ui/Surface.tsx'
import { useIsShown } from '../../../ui/behaviour/useIsShown.ts'
import type { AgentRecord } from '../agent-record.ts'
import { useNewToken } from '../connection/new-token.ts'
import { TokenDialog } from '../connection/TokenDialog.tsx'
import { ArchiveDialog } from '../list/ArchiveDialog.tsx'
import { useAgentLifecycle } from '../list/lifecycle.ts'

interface ActionProps {
  icon: ReactNode
  title: string
  hint: string
  /**
   * Takes the button out of use, so a second click cannot start the work again. A busy button is
   * dimmed but stays clickable.
   */
  disabled?: boolean
  /** It is on its way; the button keeps the focus. */
  isBusy?: boolean
  isDanger?: boolean
  /**
   * May return anything, a promise included. The button drops the result, so the callback has to
   * deal with its own failures.
   */
  onClick(): unknown
}

const Action = ({ icon, title, hint, disabled = false, isBusy = false, isDanger = false, onClick }: ActionProps) => (
  <button
    type="button"
    disabled={disabled}
    aria-busy={isBusy || undefined}
    onClick={() => void onClick()}
    className={`-mx-2 flex items-center gap-3 rounded-md px-2 py-1.5 text-left transition hover:bg-hover disabled:pointer-events-none disabled:opacity-60 aria-busy:opacity-60 ${isDanger ? 'hover:text-error' : ''}`}
  >
    <span className={`text-muted [&_svg]:size-4 ${isBusy ? 'motion-safe:animate-pulse' : ''}`}>{icon}</span>
    <span className="min-w-0">
      <span className="block leading-4.5 font-medium">{title}</span>
      <span className="block text-xs leading-4.5 text-muted">{hint}</span>
    </span>
  </button>
)

interface Props {
  orgSlug: string
  wsSlug: string
  agent: Agent
  record: AgentRecord
  /** Where to go once it is archived. */
  back: string
}

/** What is done with an agent as a whole. None of it waits for the form. */
export function ActionsCard({ back, ...given }: Props) {
  const t = useText()
  const navigate = useNavigate()
  // `given` is everything but `back`, which the lifecycle hook gets as it is.
  const { orgSlug, wsSlug, agent } = given
  const { isRunning, issue } = useNewToken(orgSlug, wsSlug)
  const { isChanging, toggle, archive } = useAgentLifecycle(given)
  // Held in this state alone while the dialog shows it; closing the dialog sets it back to null.
  // The token is also the dialog's key, so a newly issued one mounts a fresh dialog.
  const [token, setToken] = useState<string | null>(null)
  const [isArchiving, setArchiving] = useState(false)
  // Any status other than 'active' offers to reactivate.
  const isActive = agent.status === 'active'
  /** Whoever went elsewhere meanwhile stays there. */
  const isShown = useIsShown()
  // The navigation is passed to `archive` as a callback, and `isShown()` is asked when that
  // callback runs, not when the dialog is confirmed. A system agent gets no archive row, so its
  // confirmation is never opened.
  return (
    <Surface className="px-4 pt-2 pb-4">
      <section className="grid gap-1">
        <SectionHeading title={t('agent.section.actions')} />
        <Action
          icon={isRunning ? <RefreshCw aria-hidden className="animate-spin" /> : <KeyRound aria-hidden />}
          title={t('agent.action.regenToken')}
          hint={t('agent.hint.regenToken')}
          disabled={isRunning}
          onClick={async () => setToken(await issue(agent))}
        />
        <Action
          icon={isActive ? <Pause aria-hidden /> : <Play aria-hidden />}
          title={t(isActive ? 'agent.action.pause' : 'agent.action.reactivate')}
          hint={t(isActive ? 'agent.hint.pause' : 'agent.hint.reactivate')}
          isBusy={isChanging}
          onClick={toggle}
        />
        {!agent.isSystem && (
          <>
            <hr className="my-1 border-line" />
            <Action
              icon={<Archive aria-hidden />}
              title={t('agent.action.archive')}
              hint={t('agent.hint.archive')}
              isDanger
              onClick={() => setArchiving(true)}
            />
          </>
        )}
      </section>
      {token && <TokenDialog key={token} issued={{ token, name: agent.name }} onClosed={() => setToken(null)} />}
      <ArchiveDialog
        isOpen={isArchiving}
        name={agent.name}
        onConfirm={() => archive(() => isShown() && void navigate(back))}
        onCancel={() => setArchiving(false)}
      />
    </Surface>
  )
}
