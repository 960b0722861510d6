/*
 * The side panel for everything followed in the chat's workspace. `useFollowUps` supplies the
 * saved `status` and an editable `draft`; the sections change the draft through `edit`, and only
 * the footer's Save sends those settings to the server. Server calls made here run through
 * `change`, which gets a function to call. The body shows a loading state until there is a status
 * or a problem, and the sections once both status and draft exist.
 */
import { useQuery } from '@tanstack/react-query'
import { RefreshCw } from 'lucide-react'
import { refreshPellProactivity, updatePellFollowUpPreferences } from '../../../../api/pell-follow-up.ts'
import { listWorkspaceProjects } from '../../../../api/projects.ts'
import { useText } from '../../../../core/i18n.ts'
import { Button } from '../../../../ui/Button.tsx'
import { changedRecord } from '../../../../ui/forms/changed-record.ts'
import { IconButton } from '../../../../ui/IconButton.tsx'
import { Callout } from '../../../../ui/layout/Callout.tsx'
import { PaneLoading } from '../../../../ui/layout/PaneState.tsx'
import { SlidePanel } from '../../../../ui/SlidePanel.tsx'
import { Spinner } from '../../../../ui/Spinner.tsx'
import { sendAgainIfLost } from '../../../../ui/forms/change-once.ts'
import type { Chat } from '../../contract.ts'
import { SettingsSection, useWrongFields } from './SettingsSection.tsx'
import { CoverageSection, SubjectsSection, SummarySection } from './StatusSections.tsx'
import { useFollowUps } from './useFollowUps.ts'
import { WatchesSection } from './WatchesSection.tsx'

interface Props {
  chat: Chat
  open: boolean
  onClose(): void
}

/** What Pell follows for the reader, and how. */
export default function PellFollowUpPanel({ chat, open, onClose }: Props) {
  const t = useText()
  const { orgSlug, wsSlug } = chat.place
  const followUps = useFollowUps(chat)
  const { status, draft, hasEdits, isSaving, problem, reload, edit, change, setProblem } = followUps
  // The list is shared by the settings and the watches. Until it has loaded, both get an empty
  // array, so the panel doesn't wait for it.
  const projects = useQuery({
    queryKey: ['pell-follow-up-projects', orgSlug, wsSlug],
    // Both slugs are also in the query key, so another workspace gets its own cache entry instead
    // of this one's projects.
    queryFn: () => listWorkspaceProjects(orgSlug, wsSlug),
  })
  // Lives here rather than in the settings section because the Save button in the footer has to
  // read it.
  const [isWrong, setWrong] = useWrongFields()

  // Refresh is blocked while edits are unsaved, and it looks at the saved `enabled`, not the
  // draft's: switching following on makes it usable only after a save. Save counts wrong fields
  // only while `draft.aiEnabled`, since the fields that report them are shown only then; a limit
  // cleared just before switching the analysis off doesn't hold up saving.
  return (
    <SlidePanel
      open={open}
      onClose={onClose}
      title={t('pellFollowUp.title')}
      width={520}
      headerActions={
        <IconButton
          icon={<RefreshCw className={isSaving ? 'animate-spin' : ''} />}
          label={t('pellFollowUp.refresh')}
          tooltipPosition="bottom"
          disabled={isSaving || hasEdits || !status?.settings.enabled}
          onClick={() => void change(() => refreshPellProactivity(orgSlug, wsSlug))}
        />
      }
      footer={
        status &&
        draft && (
          <div className="flex items-center gap-3">
            <p role="status" className="min-w-0 flex-1 text-xs text-muted">
              {t(hasEdits ? 'pellFollowUp.unsaved' : 'pellFollowUp.saved')}
            </p>
            <Button
              disabled={isSaving || !hasEdits || (draft.aiEnabled && isWrong)}
              onClick={() => {
                // Worked out once, before `change` starts. If `sendAgainIfLost` calls the inner
                // function again, the second request carries exactly the same changes, even if the
                // draft has moved on.
                const changes = changedRecord(draft, status.settings, status.settings)
                void change(() => sendAgainIfLost(() => updatePellFollowUpPreferences(orgSlug, wsSlug, changes)))
              }}
            >
              {isSaving && <Spinner />}
              {t('pellFollowUp.save')}
            </Button>
          </div>
        )
      }
    >
      <div className="grid gap-6">
        {problem && (
          <Callout
            tone="error"
            role="alert"
            action={
              !status && (
                <Button
                  variant="secondary"
                  size="sm"
                  onClick={() => {
                    // This button exists only while there is no status. The projects come from a
                    // separate query, so they are fetched again beside the status; neither waits
                    // for the other.
                    void reload()
                    void projects.refetch()
                  }}
                >
                  {t('pellFollowUp.retry')}
                </Button>
              )
            }
          >
            {problem}
          </Callout>
        )}
        {!status && !problem && <PaneLoading label={t('pellFollowUp.loading')} />}
        {status && draft && (
          <>
            <SummarySection status={status} followUps={followUps} />
            <SubjectsSection status={status} followUps={followUps} onFollow={onClose} />
            <SettingsSection
              draft={draft}
              projects={projects.data ?? []}
              isSaving={isSaving}
              onEdit={(changes) => {
                // The next edit clears an older message, such as the one about keeping a project,
                // which would otherwise stay above settings it no longer fits.
                setProblem(null)
                edit(changes)
              }}
              onProblem={setProblem}
              onWrong={setWrong}
            />
            <WatchesSection place={chat.place} projects={projects.data ?? []} followUps={followUps} />
            <CoverageSection status={status} />
          </>
        )}
      </div>
    </SlidePanel>
  )
}
