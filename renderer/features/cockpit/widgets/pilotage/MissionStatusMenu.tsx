/*
 * Shows a mission's status as a coloured pill, which becomes a menu button when a change handler
 * is given. The only state is whether the menu is open; the status belongs to the parent, and a
 * pick is passed up through onChange. The pill looks the same until the parent hands down the new
 * status.
 */
import { ChevronDown } from 'lucide-react'
import { useRef, useState } from 'react'
import type { CockpitMissionStatus } from '../../../../api/pilotage-records.ts'
import { useText } from '../../../../core/i18n.ts'
import { hueStyle } from '../../../../ui/format/hues.ts'
import { AnchoredMenu } from '../../../../ui/menu/AnchoredMenu.tsx'
import { AnchoredMenuItem } from '../../../../ui/menu/AnchoredMenuItem.tsx'
import { MISSION_STATUS_HUES, MISSION_STATUSES } from '../../logic/mission-risk.ts'
import { StatusDot } from './StatusDot.tsx'

/**
 * Shared by the label and the button so both look alike. Its background needs the hue variable,
 * which the style on the same element sets.
 */
const PILL =
  'inline-flex h-6 items-center gap-1.5 rounded-full bg-(--hue)/12 px-2 text-xs font-medium whitespace-nowrap'

interface Props {
  status: CockpitMissionStatus
  /** The mission, where several stand below each other. */
  about?: string
  onChange?: ((status: CockpitMissionStatus) => void) | undefined
}

/** How a mission stands, and the way to change it for whoever may. */
export function MissionStatusMenu({ status, about, onChange }: Props) {
  const t = useText()
  // The open menu is placed by this element, so the ref must stay on the button.
  const button = useRef<HTMLButtonElement>(null)
  const [isOpen, setOpen] = useState(false)
  const style = hueStyle(MISSION_STATUS_HUES[status])
  const label = t(`cockpit.status.${status}`)
  // The hooks above run before this return, which keeps their order the same if the handler comes
  // or goes between renders.
  if (!onChange)
    return (
      <span style={style} className={PILL}>
        <StatusDot status={status} />
        {label}
      </span>
    )
  return (
    <>
      <button
        ref={button}
        type="button"
        aria-haspopup="menu"
        aria-expanded={isOpen}
        style={style}
        onClick={() => setOpen(!isOpen)}
        className={`${PILL} transition hover:bg-(--hue)/20 pointer-coarse:min-h-11`}
      >
        <StatusDot status={status} />
        {label}
        {about && <span className="sr-only">{about}</span>}
        <ChevronDown size={12} aria-hidden className={`transition-transform ${isOpen ? 'rotate-180' : ''}`} />
      </button>
      {isOpen && (
        <AnchoredMenu label={t('cockpit.statusMenuLabel')} anchorRef={button} onClose={() => setOpen(false)}>
          {MISSION_STATUSES.map((one) => (
            <AnchoredMenuItem
              key={one}
              label={t(`cockpit.status.${one}`)}
              icon={<StatusDot status={one} />}
              chosen={one === status}
              onPick={() => {
                // The menu closes whatever the parent does with the pick. Picking the status that
                // is already set calls onChange as well.
                setOpen(false)
                onChange(one)
              }}
            />
          ))}
        </AnchoredMenu>
      )}
    </>
  )
}
