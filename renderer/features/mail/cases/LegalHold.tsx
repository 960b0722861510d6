import { useQuery, useQueryClient } from '@tanstack/react-query'
import { Download, FileArchive, Scale } from 'lucide-react'
import { useEffect, useEffectEvent, useState, type ReactNode } from 'react'
import {
  createMailCaseExport,
  downloadMailCaseExport,
  getMailCaseExport,
  getProjectLegalHold,
  placeProjectLegalHold,
  releaseProjectLegalHold,
  type MailCaseExport,
  type ProjectLegalHold,
} from '../../../api/mail-cases.ts'
import { safeErrorMessage } from '../../../core/errors.ts'
import { textFor, useText } from '../../../core/i18n.ts'
import { storesByPlace } from '../../../core/kept-stores.ts'
import { lookBriefly } from '../../../core/pause.ts'
import { useStore } from '../../../core/store.ts'
import type { TextKey } from '../../../core/texts.ts'
import { Button } from '../../../ui/Button.tsx'
import { ConfirmDialog } from '../../../ui/ConfirmDialog.tsx'
import { FailureText } from '../../../ui/FailureText.tsx'
import { makeOnce } from '../../../ui/forms/made-once.ts'
import { useSessionDraft } from '../../../ui/forms/useSessionDraft.ts'
import { useSubmission } from '../../../ui/forms/useSubmission.ts'
import { Input } from '../../../ui/Input.tsx'
import { Callout } from '../../../ui/layout/Callout.tsx'
import { PaneLoading } from '../../../ui/layout/PaneState.tsx'
import { RetryCallout } from '../../../ui/layout/RetryCallout.tsx'
import { Spinner } from '../../../ui/Spinner.tsx'
import { Textarea } from '../../../ui/Textarea.tsx'
import { usePoll } from '../data/poll.ts'
import { useMailPlace } from '../place.ts'

const POLL_MS = 2000
const SHORTEST_REASON = 3
const isReason = (text: string) => text.trim().length >= SHORTEST_REASON

interface CardProps {
  icon: ReactNode
  title: string
  hint: string
  children: ReactNode
}

const Card = ({ icon, title, hint, children }: CardProps) => (
  <section aria-label={title} className="flex flex-col gap-3 rounded-lg border border-line p-4">
    <div>
      <h4 className="flex items-center gap-2 font-semibold">
        <span className="text-muted">{icon}</span>
        {title}
      </h4>
      <p className="mt-0.5 text-xs text-muted">{hint}</p>
    </div>
    {children}
  </section>
)

/** Runs one thing at a time, and says how it went: here, or in a message to whoever has left. */
function useWork(title: string, isOpen = true) {
  const t = useText()
  const [notice, setNotice] = useState('')
  const { isBusy, error, submit } = useSubmission(isOpen, 'mail.caseManagement.saveError', title)
  return {
    busy: isBusy,
    error,
    notice,
    run(work: () => Promise<unknown>, done: TextKey | null, close?: () => void) {
      setNotice('')
      return submit(work, () => {
        if (done) setNotice(t(done))
        close?.()
      })
    },
  }
}

const Outcome = ({ error, notice }: { error: string; notice: string }) => (
  <>
    {error && (
      <Callout tone="error" role="alert">
        {error}
      </Callout>
    )}
    <p role="status" className="text-xs text-success empty:hidden">
      {notice}
    </p>
  </>
)

function HoldCard() {
  const t = useText()
  const queries = useQueryClient()
  const { orgSlug, wsSlug, projectId, isOwner } = useMailPlace()
  const queryKey = ['mail', orgSlug, wsSlug, 'legal-hold', projectId]
  const {
    data: hold,
    error,
    isPending,
    refetch,
  } = useQuery({
    queryKey,
    queryFn: () => getProjectLegalHold(orgSlug, wsSlug, projectId),
  })
  const put = (next: ProjectLegalHold) => queries.setQueryData(queryKey, next)
  const draftName = `mail-hold.${orgSlug}/${wsSlug}/${projectId}`
  const [reason, setReason, reasonTaken] = useSessionDraft(`${draftName}.reason`)
  const [reference, setReference, referenceTaken] = useSessionDraft(`${draftName}.reference`)
  const [isReleasing, setReleasing] = useState(false)
  const [releaseReason, setReleaseReason, releaseTaken] = useSessionDraft(`${draftName}.release`)
  const placing = useWork(t('mail.caseManagement.activateHold'))
  const releasing = useWork(t('mail.caseManagement.releaseHold'), isReleasing)
  const isActive = hold?.status === 'active'
  const isTrying = placing.busy || placing.error !== ''
  const notice = isActive ? placing.notice : isTrying ? '' : releasing.notice

  /** An answer that got lost says nothing about the hold: the hold itself does. */
  const settle = async (sent: Promise<ProjectLegalHold>, isDone: (now: ProjectLegalHold) => boolean) => {
    try {
      put(await sent)
    } catch (failure) {
      const now = (await lookBriefly(refetch()))?.data
      if (!now || !isDone(now)) throw failure
    }
  }
  const place = () =>
    placing.run(async () => {
      // Somebody else's is another one.
      const isOurs = (now: ProjectLegalHold) => now.status === 'active' && now.reason.trim() === reason.trim()
      await settle(placeProjectLegalHold(orgSlug, wsSlug, projectId, reason, reference || undefined), isOurs)
      reasonTaken(reason)
      referenceTaken(reference)
    }, 'mail.caseManagement.holdActivated')
  const release = () =>
    releasing.run(
      async () => {
        const sent = releaseProjectLegalHold(orgSlug, wsSlug, projectId, releaseReason.trim())
        await settle(sent, (now) => now.status !== 'active')
        releaseTaken(releaseReason)
      },
      'mail.caseManagement.holdReleased',
      () => setReleasing(false),
    )
  return (
    <Card
      icon={<Scale size={14} aria-hidden />}
      title={t('mail.caseManagement.legalHold')}
      hint={t(isActive ? 'mail.caseManagement.legalHoldActive' : 'mail.caseManagement.legalHoldHint')}
    >
      {error ? (
        // Nobody may take a hold that they can't see for none.
        <RetryCallout onRetry={refetch}>{safeErrorMessage(error, t('mail.caseManagement.loadError'))}</RetryCallout>
      ) : isPending ? (
        <PaneLoading rows={1} />
      ) : (
        <>
          {isActive && (
            <p className="wrap-anywhere select-text">
              {hold.reason}
              {hold.reference && <span className="text-muted"> · {hold.reference}</span>}
            </p>
          )}
          {!isOwner ? (
            <p className="text-xs text-muted">{t('mail.caseManagement.legalHoldOwnerOnly')}</p>
          ) : isActive ? (
            <Button variant="secondary" size="sm" className="self-start" onClick={() => setReleasing(true)}>
              {t('mail.caseManagement.releaseHold')}
            </Button>
          ) : (
            <>
              <Textarea
                id="mail-hold-reason"
                autoResize
                label={t('mail.caseManagement.holdReason')}
                value={reason}
                onChange={({ currentTarget }) => setReason(currentTarget.value)}
              />
              <Input
                data-voice-dictation-exclude="true"
                label={t('mail.caseManagement.holdReference')}
                value={reference}
                onChange={({ currentTarget }) => setReference(currentTarget.value)}
              />
              <Button
                variant="secondary"
                size="sm"
                className="self-start"
                disabled={placing.busy || !isReason(reason)}
                onClick={() => void place()}
              >
                {placing.busy && <Spinner />}
                {t('mail.caseManagement.activateHold')}
              </Button>
            </>
          )}
        </>
      )}
      <Outcome error={placing.error} notice={notice} />
      <ConfirmDialog
        isOpen={isReleasing}
        danger
        title={t('mail.caseManagement.releaseHoldTitle')}
        message={t('mail.caseManagement.releaseHoldMessage')}
        confirmLabel={t(releasing.busy ? 'common.loading' : 'mail.caseManagement.releaseHold')}
        confirmDisabled={releasing.busy || !isReason(releaseReason)}
        onConfirm={release}
        onCancel={() => {
          setReleasing(false)
          // What is on its way may still fail.
          if (!releasing.busy) setReleaseReason('')
        }}
      >
        <Textarea
          id="mail-release-reason"
          autoFocus
          label={t('mail.caseManagement.releaseReason')}
          value={releaseReason}
          onChange={({ currentTarget }) => setReleaseReason(currentTarget.value)}
        />
        <Outcome error={releasing.error} notice="" />
      </ConfirmDialog>
    </Card>
  )
}

/** The cloud lists none: one that goes on stays known, so that whoever comes back takes it instead of another. */
const exportOf = storesByPlace((): MailCaseExport | null => null)

function ExportCard() {
  const t = useText()
  const { orgSlug, wsSlug, projectId } = useMailPlace()
  const known = exportOf(`${orgSlug}/${wsSlug}/${projectId}`)
  const made = useStore(known)
  const [pollError, setPollError] = useState('')
  const work = useWork(t('mail.caseManagement.export'))
  const isRunning = made?.status === 'queued' || made?.status === 'running'
  const leave = useEffectEvent(() => {
    if (!isRunning) known.set(null)
  })
  useEffect(() => () => leave(), [])
  usePoll(isRunning, POLL_MS, async () => {
    try {
      known.set(await getMailCaseExport(orgSlug, wsSlug, made!.id))
      setPollError('')
    } catch (failure) {
      // The export goes on without us, and so does the asking.
      setPollError(safeErrorMessage(failure, t('mail.caseManagement.exportPollError')))
    }
  })
  const fileName = made?.downloadReady ? made.fileName : null
  return (
    <Card
      icon={<FileArchive size={14} aria-hidden />}
      title={t('mail.caseManagement.export')}
      hint={t('mail.caseManagement.exportHint')}
    >
      {made && (
        <div role="status" className={made.status === 'completed' ? 'text-success' : ''}>
          {made.status === 'failed' ? (
            <FailureText error={made.lastError ?? null} fallback={t('mail.caseManagement.exportFailed')} />
          ) : (
            <p className="flex items-center gap-2">
              {isRunning && <Spinner />}
              {textFor(`mail.caseManagement.exportStatus.${made.status}`, made.status)}
            </p>
          )}
        </div>
      )}
      {fileName ? (
        <Button
          variant="secondary"
          size="sm"
          className="self-start"
          disabled={work.busy}
          onClick={() => void work.run(() => downloadMailCaseExport(orgSlug, wsSlug, made!.id, fileName), null)}
        >
          <Download size={14} aria-hidden />
          {t('mail.caseManagement.downloadExport')}
        </Button>
      ) : (
        <Button
          variant="secondary"
          size="sm"
          className="self-start"
          disabled={work.busy || isRunning}
          onClick={() =>
            void work.run(async () => {
              const make = () => createMailCaseExport(orgSlug, wsSlug, projectId)
              known.set(await makeOnce(['case export', orgSlug, wsSlug, projectId], make))
            }, 'mail.caseManagement.exportStarted')
          }
        >
          {work.busy && <Spinner />}
          {t('mail.caseManagement.createExport')}
        </Button>
      )}
      <Outcome error={work.error || pollError} notice={isRunning ? work.notice : ''} />
    </Card>
  )
}

/** Keeps a project's mail from being deleted, and takes all of it along in a file. */
export const MailLegalHoldExportPanel = () => (
  <div className="@container">
    <div className="grid gap-3 @xl:grid-cols-2">
      <HoldCard />
      <ExportCard />
    </div>
  </div>
)
