import { useDesktopUpdates } from './useDesktopUpdates.ts'

/** Says on the account's picture that an update waits in its menu. */
export default function DesktopUpdateMark() {
  const status = useDesktopUpdates()?.snapshot?.status
  if (status !== 'available' && status !== 'downloaded') return null
  return <span className="absolute top-0 right-0 size-2 rounded-full border-2 border-floor bg-accent" />
}
