import { useEffect, useEffectEvent, useState } from 'react'
import { useLocation, useNavigate } from 'react-router'
import { useAuth } from '../../../contexts/auth.tsx'
import { useNotifications } from '../../../contexts/notifications.tsx'
import { usePlatform } from '../../../contexts/platform.tsx'
import { useText } from '../../../core/i18n.ts'
import { registerSignOutQuestion, registerSignOutReset } from '../../../core/sign-out.ts'
import { useStore } from '../../../core/store.ts'
import { warnOnFailure } from '../../../core/warnings.ts'
import { ConfirmDialog } from '../../../ui/ConfirmDialog.tsx'
import { askedMeeting, askForMeeting, type MeetingProject } from './asked.ts'
import { MeetingBar } from './MeetingBar.tsx'
import { MeetingRecorderModal } from './MeetingRecorderModal.tsx'
import { createMeetingRecording } from './recording.ts'

/** Whoever quits, or leaves the page, is asked first for as long as something was said that the cloud does not have. */
function useQuitQuestion(isNeeded: boolean) {
  const desktop = usePlatform()?.desktop
  useEffect(() => {
    if (!isNeeded) return
    if (desktop) {
      const tell = (isOn: boolean) =>
        desktop.windowControls.holdRecording(isOn).catch(warnOnFailure('telling of a recording'))
      void tell(true)
      return () => void tell(false)
    }
    const ask = (event: BeforeUnloadEvent) => event.preventDefault()
    window.addEventListener('beforeunload', ask)
    return () => window.removeEventListener('beforeunload', ask)
  }, [isNeeded, desktop])
}

interface Props {
  project: MeetingProject
  /** Whether its dialog shows. Without it the recording goes on in a line at the bottom. */
  isOpen: boolean
  /** What somebody has typed already. */
  title?: string
}

/** A meeting that is recorded, from the first question until its document is there. */
export default function MeetingDesk({ project, isOpen, title }: Props) {
  const t = useText()
  const navigate = useNavigate()
  const { user } = useAuth()
  const { addNotification } = useNotifications()
  const [recording] = useState(() => createMeetingRecording(project, user?.id))
  const state = useStore(recording.state)
  const { phase, documentId, message } = state
  /** Throwing it away is asked about; whoever signs out waits for the answer. */
  const [discarding, setDiscarding] = useState<{ answer?(isAgreed: boolean): void } | null>(null)
  const isActive = phase !== 'idle' && phase !== 'done'
  useQuitQuestion(isActive)

  const end = () => {
    recording.discard()
    askedMeeting.set(null)
  }
  const hide = () => {
    if (isActive) askedMeeting.set({ project, isOpen: false })
    else end()
  }
  const { pathname, search } = useLocation()
  const place = pathname + search
  const [openedAt, setOpenedAt] = useState(place)
  if (!isOpen && openedAt !== place) setOpenedAt(place)
  // A link of a notification, or a step back, leads to another screen: the dialog must not stand before it.
  const leave = useEffectEvent(hide)
  const hasLeft = isOpen && place !== openedAt
  useEffect(() => {
    if (hasLeft) leave()
  }, [hasLeft])

  /** Nothing is recorded, and whoever has left the dialog believes that it is. */
  const isLost = !isOpen && phase === 'idle' && message !== null
  const tellLost = useEffectEvent(() => {
    addNotification({
      type: 'error',
      message: message!,
      action: { label: t('common.retry'), onAction: () => askForMeeting(project, state.title) },
      stays: true,
    })
    end()
  })
  useEffect(() => {
    if (isLost) tellLost()
  }, [isLost])

  const finish = useEffectEvent((id: string) => {
    const { orgSlug, wsSlug, projectId } = project
    const address = `/o/${orgSlug}/w/${wsSlug}/projects/${encodeURIComponent(projectId)}?view=documents&document=${id}`
    const open = () => void navigate(address)
    askedMeeting.set(null)
    if (message) addNotification({ type: 'info', message })
    if (isOpen) return open()
    // Whoever does something else meanwhile stays there.
    addNotification({
      type: 'success',
      message: t('meetingModal.documentCreated'),
      action: { label: t('contextMenu.openDocument'), onAction: open },
    })
  })
  useEffect(() => {
    if (documentId) finish(documentId)
  }, [documentId])
  const answer = (isAgreed: boolean) => {
    setDiscarding(null)
    if (isAgreed) end()
    discarding?.answer?.(isAgreed)
  }
  useEffect(
    () =>
      isActive ? registerSignOutQuestion(() => new Promise((done) => setDiscarding({ answer: done }))) : undefined,
    [isActive],
  )
  const signOut = useEffectEvent(end)
  useEffect(() => registerSignOutReset(() => signOut()), [])

  return (
    <>
      {!isOpen && (
        <MeetingBar
          state={state}
          onOpen={() => askedMeeting.set({ project, isOpen: true })}
          onStop={recording.stop}
          onRetry={recording.retry}
        />
      )}
      <MeetingRecorderModal
        project={project}
        isOpen={isOpen}
        typedTitle={title}
        recording={recording}
        state={state}
        onHide={hide}
        onDiscard={() => setDiscarding({})}
      />
      <ConfirmDialog
        isOpen={discarding !== null}
        danger
        title={t('meetingModal.confirmCloseRecordingTitle')}
        message={t('meetingModal.confirmCloseRecording')}
        confirmLabel={t('meetingModal.confirmCloseRecordingAction')}
        onConfirm={() => answer(true)}
        onCancel={() => answer(false)}
      />
    </>
  )
}
