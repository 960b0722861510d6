/*
 * Draws the update notice from the snapshot that useDesktopUpdates delivers, and only for the
 * states available, downloading and downloaded. An available update can be downloaded or
 * dismissed, and a downloaded one offers only the install. The dismissed version is held in state
 * and in localStorage, so that the choice outlasts a restart.
 */
import { CircleCheck, Download, X } from 'lucide-react'
import { useState } from 'react'
import { useText } from '../../../core/i18n.ts'
import { Banner } from '../../../shell/frame/Banner.tsx'
import { Button } from '../../../ui/Button.tsx'
import { IconButton } from '../../../ui/IconButton.tsx'
import { useDesktopUpdates, wholePercent } from './useDesktopUpdates.ts'

const DISMISSED = 'quillon_desktop_update_banner_dismissed'

function readDismissed() {
  try {
    return localStorage.getItem(DISMISSED)
  } catch {
    // Storage that can't be read counts as nothing dismissed.
    return null
  }
}
function storeDismissed(version: string) {
  try {
    localStorage.setItem(DISMISSED, version)
  } catch {
    // Then it shows again after the next start.
  }
}

/** One line above the screen while an update waits or comes down. */
export default function DesktopUpdateBanner() {
  const t = useText()
  const updates = useDesktopUpdates()
  const [dismissed, setDismissed] = useState(readDismissed)
  const snapshot = updates?.snapshot
  const status = snapshot?.status
  // Setting state while rendering makes React render again at once; the null check ends that after
  // one extra pass. Only the state is cleared, and the stored version stays.
  if (status === 'downloaded' && dismissed !== null) setDismissed(null)

  if (!updates || !snapshot) return null
  if (status !== 'available' && status !== 'downloading' && status !== 'downloaded') return null
  const version = snapshot.availableVersion ?? ''
  // Hides exactly the dismissed version: after 2.0.0 was dismissed, 2.1.0 shows again. An update
  // without a version is never hidden.
  if (status === 'available' && version && version === dismissed) return null
  return (
    <Banner tone="info" icon={status === 'downloaded' ? CircleCheck : Download} isUnderWay={status === 'downloading'}>
      <span className="min-w-0 flex-1 truncate tabular-nums">
        {status === 'downloading'
          ? t('desktopUpdate.downloading', { percent: wholePercent(snapshot) })
          : t('desktopUpdate.bannerTitle', { version })}
      </span>
      {status === 'available' && (
        <Button variant="secondary" size="sm" onClick={updates.download}>
          {t('desktopUpdate.download', { version })}
        </Button>
      )}
      {status === 'downloaded' ? (
        <Button variant="secondary" size="sm" onClick={updates.install}>
          {t('desktopUpdate.install')}
        </Button>
      ) : (
        <IconButton
          icon={<X />}
          label={t('desktopUpdate.bannerDismiss')}
          size="sm"
          onClick={() => {
            storeDismissed(version)
            setDismissed(version)
          }}
        />
      )}
    </Banner>
  )
}
