/*
 * Shows a small badge in the top bar that tells the build channel and the kind of API address in
 * use. An effect asks the desktop bridge for both at once and puts them into one state object, so
 * the badge appears only when both are known. The same translated sentence, version included,
 * serves as tooltip and accessible label, and only the production channel gets the success
 * colours.
 */
import { useEffect, useState } from 'react'
import type { DesktopBuildInfo } from '../../../../shared/bridge/app.ts'
import { usePlatform } from '../../../contexts/platform.tsx'
import { useText } from '../../../core/i18n.ts'
import { Tooltip } from '../../../ui/Tooltip.tsx'
import { apiUrlKind } from '../rules/texts.ts'

/** Names the build and whose cloud it talks to, so that nobody mistakes a trial for the real thing. */
export default function DesktopBuildBadge() {
  const t = useText()
  const desktop = usePlatform()?.desktop
  const [identity, setIdentity] = useState<{ build: DesktopBuildInfo; apiUrl: string }>()

  useEffect(() => {
    if (!desktop) return
    let isGone = false
    // If either call fails, nothing is stored: the badge stays hidden and the console gets a
    // warning.
    Promise.all([desktop.app.buildInfo(), desktop.api.getBaseUrl()]).then(
      ([build, apiUrl]) => {
        // An answer that comes after unmounting, or for an earlier bridge, is dropped here.
        if (!isGone) setIdentity({ build, apiUrl })
      },
      (error: unknown) => console.warn('[desktop] Build identity unavailable', error),
    )
    return () => {
      isGone = true
    }
  }, [desktop])

  if (!identity) return null
  const { channel, version } = identity.build
  const app = t(`desktopIdentity.app.${channel}`)
  const api = t(`desktopIdentity.api.${apiUrlKind(identity.apiUrl)}`)
  const detail = t('desktopIdentity.detail', { version, app, api })
  const look =
    channel === 'production'
      ? 'border-success/40 bg-success/15 text-success'
      : 'border-warning/40 bg-warning/15 text-warning'
  return (
    <Tooltip text={detail} position="bottom">
      <span
        role="img"
        aria-label={detail}
        className={`mx-1 rounded-full border px-2 text-3xs leading-4.5 font-semibold tracking-wide whitespace-nowrap uppercase max-lg:hidden ${look}`}
      >
        {/* Where the bar is short, the place that it names comes first. */}
        <span
          aria-hidden
          className="mx-0.5 inline-block size-1.5 rounded-full bg-current align-middle min-[1600px]:hidden"
        />
        <span className="max-[1600px]:hidden">
          {app} <span aria-hidden>·</span> {api}
        </span>
      </span>
    </Tooltip>
  )
}
