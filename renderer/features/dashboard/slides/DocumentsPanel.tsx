/*
 * Shows the documents of the workspace and the memories of its agents under two tabs. The
 * documents arrive as props together with their loading and error state, while the memories are
 * left to their own list, which gets the agents and the slugs. Document rows are ordered by a
 * review helper, share one clock for their ages and lead to the knowledge page when opened. If
 * there are no documents, the panel tells loading, failure and true emptiness apart.
 */
import { ArrowRight, Library } from 'lucide-react'
import { useState } from 'react'
import { useNavigate } from 'react-router'
import type { DocumentSummary } from '../../../api/documents.ts'
import type { PilotageAgent } from '../../../api/pilotage-records.ts'
import { usePermissions } from '../../../contexts/permissions.ts'
import { textFor, useText } from '../../../core/i18n.ts'
import { ButtonLink } from '../../../ui/ButtonLink.tsx'
import { formatTimeAgo } from '../../../ui/format/date-format.ts'
import { isDocumentReviewPending } from '../../../ui/document-parts/review.ts'
import { getReviewStatusLabel } from '../../../ui/document-parts/ReviewStatusBadge.tsx'
import { docTypeLook } from '../../../ui/document-parts/types.ts'
import { hueStyle } from '../../../ui/format/hues.ts'
import { PaneEmpty, PaneFailed, PaneLoading } from '../../../ui/layout/PaneState.tsx'
import { TabPanel } from '../../../ui/layout/TabList.tsx'
import { Tabs } from '../../../ui/layout/Tabs.tsx'
import { Entry } from '../../../ui/rows/Entry.tsx'
import { List } from '../../../ui/rows/List.tsx'
import { useNow } from '../../../ui/behaviour/useNow.ts'
import { byReview } from './by-review.ts'
import { MemoriesList } from './MemoriesList.tsx'
import { SlideList } from './SlideList.tsx'

/**
 * Puts the review status before the type and the age, but just for documents whose review is
 * pending. Within those, 'pending_review' has the warning colour and any other pending status is
 * orange.
 */
function DocumentRow({ document, now }: { document: DocumentSummary; now: number }) {
  const { title, docType, reviewStatus, updatedAt } = document
  const { Icon, hue } = docTypeLook(docType)
  // The raw type goes along as the second argument, for a type that has no text under its key.
  const type = textFor(`docType.${docType}`, docType)
  return (
    <Entry
      icon={<Icon size={14} aria-hidden style={hueStyle(hue)} className="text-(--hue)" />}
      tint="bg-hover"
      title={title}
      detail={
        <>
          {isDocumentReviewPending(reviewStatus) && (
            <span className={reviewStatus === 'pending_review' ? 'text-warning' : 'text-orange'}>
              {getReviewStatusLabel(reviewStatus)} ·{' '}
            </span>
          )}
          {`${type} · ${formatTimeAgo(updatedAt, now)}`}
        </>
      }
    />
  )
}

interface Props {
  /**
   * Documents that are present are shown even while loading or after an error, so a reload doesn't
   * blank the list.
   */
  documents: readonly DocumentSummary[]
  agents: readonly PilotageAgent[]
  orgSlug: string
  wsSlug: string
  wsBase: string
  isLoading: boolean
  /** Why there are none, if that isn't so. */
  error: string | undefined
  onRetry(): unknown
}

/**
 * The type of the tab state is derived from these ids, so a new tab needs its id here as well as
 * an entry in the tabs below.
 */
const TABS = ['documents', 'memories'] as const
/**
 * Given to both the tab strip and the panel under it; the two must match for the tabs to point at
 * their content.
 */
const PANEL = 'home-documents'

/** What the workspace has written down, and what its agents remember. */
export function DocumentsPanel({ documents, agents, orgSlug, wsSlug, wsBase, isLoading, error, onRetry }: Props) {
  const t = useText()
  const navigate = useNavigate()
  // Decides whether the empty state offers a link to add the first document. Those without the
  // right still see the message.
  const { can } = usePermissions()
  // Read once here and passed down, so all rows reckon their age from the same moment and move on
  // together.
  const now = useNow('minute')
  // Local to this component: when it is unmounted the choice is lost, and the next one starts with
  // the documents.
  const [tab, setTab] = useState<(typeof TABS)[number]>('documents')
  // The base for the link to all documents, the link to add a first one and the opening of a row.
  // A row adds its id as a query value, encoded so that characters such as & can't break the
  // address.
  const knowledge = `${wsBase}/knowledge`
  return (
    <div className="grid gap-3">
      <Tabs
        className="px-0"
        label={t('dashboard.hz.aiContext')}
        tabs={[
          { id: 'documents', label: t('dashboard.hz.documentsTab') },
          { id: 'memories', label: t('dashboard.hz.memoriesTab') },
        ]}
        current={tab}
        onChange={setTab}
        panelId={PANEL}
        end={
          tab === 'documents' && (
            <ButtonLink size="sm" variant="ghost" to={knowledge}>
              {t('dashboard.hz.allDocuments')}
              <ArrowRight size={14} aria-hidden />
            </ButtonLink>
          )
        }
      />
      <TabPanel id={PANEL} current={tab}>
        {tab === 'memories' ? (
          <MemoriesList agents={agents} orgSlug={orgSlug} wsSlug={wsSlug} />
        ) : documents.length > 0 ? (
          <SlideList>
            <List
              label={t('dashboard.hz.documents')}
              rows={byReview(documents)}
              nameOf={({ title }) => title}
              rowHeight={52}
              place={`home documents ${wsBase}`}
              onOpen={({ id }) => void navigate(`${knowledge}?document=${encodeURIComponent(id)}`)}
            >
              {(document) => <DocumentRow document={document} now={now} />}
            </List>
          </SlideList>
        ) : isLoading ? (
          <PaneLoading />
        ) : error ? (
          <PaneFailed description={error} onRetry={onRetry} />
        ) : (
          <PaneEmpty
            icon={<Library aria-hidden />}
            title={t('dashboard.hz.noDocs')}
            action={
              can('document.create') && (
                <ButtonLink size="sm" variant="secondary" to={knowledge}>
                  {t('dashboard.hz.addFirstDoc')}
                </ButtonLink>
              )
            }
          />
        )}
      </TabPanel>
    </div>
  )
}
