import { QueryClient, QueryClientProvider } from '@tanstack/react-query'
import type { ComponentType, ReactNode } from 'react'
import { AiTasksProvider } from './contexts/ai-tasks.tsx'
import { AuthProvider } from './contexts/auth.tsx'
import { NotificationProvider } from './contexts/notifications.tsx'
import { ScopeFilterProvider } from './contexts/scope-filter.tsx'
import { SupportAccessProvider } from './contexts/support-access.tsx'
import { useCollapseDuplicateHistory } from './contexts/url-state.ts'
import { offered } from './core/features.ts'
import { useText } from './core/i18n.ts'
import { registerSignOutReset } from './core/sign-out.ts'
import { RouteTable } from './routes.tsx'
import { RouteErrorBoundary } from './shell/ErrorBoundary.tsx'
import { FeedbackProvider } from './shell/feedback/FeedbackProvider.tsx'
import { ToastViewport } from './shell/notifications/ToastViewport.tsx'
import { PersonaOverlay } from './shell/PersonaOverlay.tsx'
import { RouteProgressBar } from './shell/RouteProgressBar.tsx'
import { TitleAnnouncer } from './shell/TitleAnnouncer.tsx'
import { WhichStays } from './ui/compare/WhichStays.tsx'
import { CutOffTip } from './ui/CutOffTip.tsx'
import { UnsentDelivery } from './ui/forms/UnsentDelivery.tsx'

const queries = new QueryClient({
  defaultOptions: {
    // A call without a network fails and says so; the library would rather wait for one, without a word.
    queries: { retry: false, refetchOnWindowFocus: false, networkMode: 'always' },
    mutations: { retry: false, networkMode: 'always' },
  },
})
registerSignOutReset(() => queries.clear())

/** What the whole page knows, outermost first: each can use those before it. Features add theirs inside. */
const PROVIDERS: ComponentType<{ children: ReactNode }>[] = [
  RouteErrorBoundary,
  NotificationProvider,
  AuthProvider,
  SupportAccessProvider,
  ScopeFilterProvider,
  FeedbackProvider,
  AiTasksProvider,
]

export function App() {
  useCollapseDuplicateHistory()
  // Another language redraws everything, and nobody loses what they have typed.
  useText()
  const page = (
    <>
      <TitleAnnouncer />
      <RouteProgressBar />
      <PersonaOverlay />
      <RouteTable />
      <ToastViewport />
      <CutOffTip />
      <UnsentDelivery />
      <WhichStays />
    </>
  )
  return (
    <QueryClientProvider client={queries}>
      {[...PROVIDERS, ...offered('providers')].reduceRight<ReactNode>(
        (inner, Provider) => (
          <Provider>{inner}</Provider>
        ),
        page,
      )}
    </QueryClientProvider>
  )
}
