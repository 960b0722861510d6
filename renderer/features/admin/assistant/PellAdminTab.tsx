import { KeyRound, RefreshCw, Sparkles } from 'lucide-react'
import { useIsFetching } from '@tanstack/react-query'
import { useState, type ReactNode } from 'react'
import { useText } from '../../../core/i18n.ts'
import { PanelHost } from '../../../shell/panels/PanelHost.tsx'
import { Badge } from '../../../ui/Badge.tsx'
import { Button } from '../../../ui/Button.tsx'
import { useSubmission } from '../../../ui/forms/useSubmission.ts'
import { Callout } from '../../../ui/layout/Callout.tsx'
import { ScreenHeader } from '../../../ui/layout/ScreenHeader.tsx'
import { ScrollArea } from '../../../ui/layout/ScrollArea.tsx'
import { isUnsaved } from '../edits/use-edits.ts'
import { AdminRetryBanner } from '../kit/AdminRetryBanner.tsx'
import { FiguresLoading } from '../kit/FiguresLoading.tsx'
import { usePellAnalytics, usePellCache, usePellConfig, type ConversationPlace } from './data.ts'
import type { PellFrame } from './frame.ts'
import { PellAdminContent, type OpenForms } from './PellAdminContent.tsx'
import { PellAdminOverview } from './PellAdminOverview.tsx'
import { PellAdminSettings } from './PellAdminSettings.tsx'
import { PellConversationsList } from './PellConversationsList.tsx'
import { entryEdits } from './use-entry-form.ts'

const VIEWS = ['overview', 'settings', 'content', 'conversations'] as const
type View = (typeof VIEWS)[number]

const PellStatusBadge = ({ isOk, icon, children }: { isOk: boolean; icon?: ReactNode; children: ReactNode }) => (
  <Badge variant={isOk ? 'success' : 'warning'}>
    {icon ?? <i aria-hidden className="size-1.5 rounded-full bg-current" />}
    {children}
  </Badge>
)

function ViewBar({ view, onChange }: { view: View; onChange(view: View): void }) {
  const t = useText()
  return (
    <nav
      aria-label={t('admin.pell.title')}
      className="flex h-10 shrink-0 gap-5 overflow-x-auto border-b border-line px-4 [scrollbar-width:none]"
    >
      {VIEWS.map((id) => (
        <button
          key={id}
          type="button"
          aria-current={id === view ? 'page' : undefined}
          className="relative shrink-0 font-medium text-muted -outline-offset-2 transition-colors after:absolute after:inset-x-0 after:bottom-0 after:h-0.5 after:rounded-t-full hover:text-ink aria-[current=page]:text-ink aria-[current=page]:after:bg-ink"
          onClick={() => onChange(id)}
        >
          {t(`admin.pell.${id}`)}
        </button>
      ))}
    </nav>
  )
}

interface PageProps {
  place: View
  /** Given where nothing inside can have the focus. */
  label?: string
  children: ReactNode
}

const Page = ({ place, label, children }: PageProps) => (
  <ScrollArea place={`admin pell ${place}`} {...(label && { label })}>
    <div className="@container">
      <div className="mx-auto grid w-full max-w-350 gap-6 p-4">{children}</div>
    </div>
  </ScrollArea>
)

/** A new entry that was begun goes on where it was left. */
const formsLeftOpen = (): OpenForms => ({
  knowledge: isUnsaved(entryEdits('knowledge')) ? 'new' : null,
  actions: isUnsaved(entryEdits('actions')) ? 'new' : null,
})

function Frame() {
  const t = useText()
  const [view, setView] = useState<View>('overview')
  const [status, setStatus] = useState('')
  const [problem, setProblem] = useState('')
  const [forms, setForms] = useState<OpenForms>(formsLeftOpen)
  const [place, setPlace] = useState<ConversationPlace>({ page: 1, search: '' })
  const title = t('admin.pell.title')
  const { isBusy, submit } = useSubmission(true, 'admin.pell.actionError', title, { onError: setProblem })
  const { reload } = usePellCache()
  const isLoading = useIsFetching({ queryKey: ['admin', 'pell'] }) > 0
  const config = usePellConfig()
  const analytics = usePellAnalytics()

  const configFailed = config.error !== null && (view === 'overview' || view === 'settings')
  const frame: PellFrame = {
    isBusy,
    forget: () => setStatus(''),
    run(work, done) {
      setStatus('')
      setProblem('')
      void submit(work, (made) => setStatus(done?.(made) ?? ''))
    },
  }
  const { enabled = false, keyConfigured = false } = config.data ?? {}
  return (
    <>
      <ScreenHeader level={2} icon={<Sparkles aria-hidden />} title={title} detail={t('admin.pell.subtitle')}>
        {config.data && (
          <div className="mr-2 flex flex-wrap gap-1.5">
            <PellStatusBadge isOk={enabled && keyConfigured}>
              {t(enabled && keyConfigured ? 'admin.pell.live' : 'admin.pell.paused')}
            </PellStatusBadge>
            <PellStatusBadge isOk={keyConfigured} icon={<KeyRound aria-hidden />}>
              {t(keyConfigured ? 'admin.pell.keyReady' : 'admin.pell.keyMissing')}
            </PellStatusBadge>
          </div>
        )}
        <Button
          variant="secondary"
          size="sm"
          disabled={isLoading || isBusy}
          onClick={() => {
            setProblem('')
            void reload()
          }}
        >
          <RefreshCw size={14} aria-hidden className={isLoading ? 'animate-spin' : ''} />
          {t('admin.pell.refresh')}
        </Button>
      </ScreenHeader>
      <ViewBar view={view} onChange={setView} />
      {(status || problem || configFailed) && (
        <div className="grid gap-2 px-4 pt-3">
          {status && (
            <Callout tone="success" role="status">
              {status}
            </Callout>
          )}
          {problem && (
            <Callout tone="error" role="alert" onClose={() => setProblem('')}>
              {problem}
            </Callout>
          )}
          {/* What else has failed is tried again with it. */}
          {configFailed && <AdminRetryBanner load={{ ...config, reload: () => reload() }} />}
        </div>
      )}
      {view === 'overview' && (
        <Page place={view} label={t('admin.pell.overview')}>
          {!configFailed && <AdminRetryBanner load={analytics} />}
          {(config.isLoading || analytics.isLoading) && <FiguresLoading />}
          {config.data && analytics.data && <PellAdminOverview config={config.data} analytics={analytics.data} />}
        </Page>
      )}
      {view === 'settings' && (
        <Page place={view}>
          {config.isLoading && <FiguresLoading />}
          {config.data && <PellAdminSettings config={config.data} frame={frame} />}
        </Page>
      )}
      {view === 'content' && (
        <Page place={view}>
          <PellAdminContent frame={frame} forms={forms} onForms={(next) => setForms((now) => ({ ...now, ...next }))} />
        </Page>
      )}
      {view === 'conversations' && <PellConversationsList place={place} onPlace={setPlace} />}
    </>
  )
}

/** The assistant that talks to visitors of the website: what it may do, what it knows and what it said. */
export default function PellAdminTab() {
  return (
    <PanelHost parameter="pellPanels">
      <Frame />
    </PanelHost>
  )
}
