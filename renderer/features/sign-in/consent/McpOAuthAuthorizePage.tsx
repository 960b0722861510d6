/*
 * Loads the consent for the request named in the address and shows a spinner, an explanation of
 * what failed, or the form. Picking a workspace in the form changes the query key, which loads the
 * consent anew for that workspace and mounts a fresh form.
 */
import { useQuery } from '@tanstack/react-query'
import { Link2Off } from 'lucide-react'
import { useState, type ReactNode } from 'react'
import { useSearchParams } from 'react-router'
import { useText } from '../../../core/i18n.ts'
import { Logo } from '../../../shell/Logo.tsx'
import { Spinner } from '../../../ui/Spinner.tsx'
import { CardTitle } from '../components/Card.tsx'
import { Mark } from '../components/Mark.tsx'
import '../frame/frame.css'
import { loadConsent, loadProblem } from '../logic/consent.ts'
import { ConsentForm } from './ConsentForm.tsx'

function Frame({ children }: { children: ReactNode }) {
  const t = useText()
  return (
    <main className="auth-wash h-full overflow-y-auto">
      <div className="mx-auto flex min-h-full max-w-140 flex-col justify-center gap-5 px-4 py-8">
        <div className="flex items-center justify-center gap-2.5">
          <Logo size={32} />
          <span className="font-figure text-lg font-semibold tracking-tight">Quillon</span>
        </div>
        <div className="rounded-xl border border-line bg-surface shadow-float">{children}</div>
        <p className="text-center text-xs text-faint">{t('mcpOAuth.footer')}</p>
      </div>
    </main>
  )
}

/** An outside program asks to work in somebody's name: they say where and as whom, or refuse. */
export default function McpOAuthAuthorizePage() {
  const t = useText()
  // A missing or blank parameter becomes '', which keeps the query from running.
  const requestId = useSearchParams()[0].get('request')?.trim() ?? ''
  const [workspace, setWorkspace] = useState<{ requestId: string; id: string }>()
  // The choice counts only for the request it was made for. If 'w1' was picked under request 'a'
  // and the address moves on to 'b', this is undefined in the very same render.
  const workspaceId = workspace?.requestId === requestId ? workspace.id : undefined
  const { data, error, isFetching } = useQuery({
    queryKey: ['mcp-consent', requestId, workspaceId],
    queryFn: () => loadConsent(requestId, workspaceId),
    enabled: requestId !== '',
    gcTime: 0,
    refetchOnReconnect: false,
  })

  // Comes before the look at data, so consent already held is not shown while a newer one is on
  // its way.
  if (isFetching)
    return (
      <Frame>
        <p role="status" className="flex items-center justify-center gap-2.5 px-6 py-16 text-muted">
          <Spinner />
          {t('mcpOAuth.loading')}
        </p>
      </Frame>
    )
  // A query that may not run isn't fetching and has no data, so an empty request id ends up here
  // too.
  if (!data)
    return (
      <Frame>
        <div role="alert" className="grid gap-5 p-6 sm:p-8">
          <Mark icon={<Link2Off />} hue="failure" />
          <CardTitle title={t('mcpOAuth.error.title')}>
            {t(requestId ? loadProblem(error) : 'mcpOAuth.error.invalidRequest')}
          </CardTitle>
        </div>
      </Frame>
    )
  return (
    <Frame>
      <ConsentForm requestId={requestId} consent={data} onWorkspaceChange={(id) => setWorkspace({ requestId, id })} />
    </Frame>
  )
}
