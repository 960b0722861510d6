import { CircleCheck, ExternalLink } from 'lucide-react'
import type { ReactNode } from 'react'
import { useText } from '../../../core/i18n.ts'
import { Button } from '../../../ui/Button.tsx'
import { Callout } from '../../../ui/layout/Callout.tsx'
import { Spinner } from '../../../ui/Spinner.tsx'
import { PluginIcon } from '../components/PluginIcon.tsx'
import type { ServiceSlug } from '../logic/catalog.ts'

interface Props {
  service: ServiceSlug
  isConnected: boolean
  /** Notes below the description. */
  notes?: ReactNode
  /** The main button, and what stands beside it. */
  children: ReactNode
}

/** Begins the panel of a service: whether it is connected, and how to connect it. */
export function ServiceSummary({ service, isConnected, notes, children }: Props) {
  const t = useText()
  const state = isConnected ? 'connected' : 'connect'
  return (
    <section className="flex gap-3 rounded-lg border border-line bg-elevated p-4">
      {isConnected ? (
        <span className="grid size-9 shrink-0 place-items-center rounded-md bg-success/12 text-success">
          <CircleCheck size={18} aria-hidden />
        </span>
      ) : (
        <PluginIcon slug={service} />
      )}
      <div className="min-w-0 flex-1">
        <h3 className="text-md leading-5 font-semibold">{t(`${service}.workspacePanel.heading.${state}`)}</h3>
        <p className="mt-1 text-muted">{t(`${service}.workspacePanel.desc.${state}`)}</p>
        {notes}
        <div className="mt-3 flex flex-wrap items-center gap-2">{children}</div>
      </div>
    </section>
  )
}

interface ConnectProps {
  label: string
  isPending: boolean
  isLoading: boolean
  onClick(): void
}

/** Leads out of the program. */
export const ConnectButton = ({ label, isPending, isLoading, onClick }: ConnectProps) => (
  <Button size="sm" disabled={isPending || isLoading} onClick={onClick}>
    {isPending ? <Spinner /> : <ExternalLink size={14} aria-hidden />}
    {label}
  </Button>
)

/** Says where the connection goes on, with a way out where no window can be closed. */
export function Waiting({ children, onStop }: { children: ReactNode; onStop?: (() => void) | undefined }) {
  const t = useText()
  return (
    <Callout
      role="status"
      action={
        onStop && (
          <Button variant="secondary" size="sm" onClick={onStop}>
            {t('common.cancel')}
          </Button>
        )
      }
    >
      {children}
    </Callout>
  )
}

export const ErrorLine = ({ children }: { children: string }) =>
  children && (
    <Callout tone="error" role="alert">
      {children}
    </Callout>
  )
