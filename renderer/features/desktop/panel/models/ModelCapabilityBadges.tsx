/*
 * Turns a model's capability flags into small icons, each with a tooltip and the same text as its
 * accessible name.
 */
import { Brain, Eye, ImagePlus, Wand } from 'lucide-react'
import type { LocalRunnerModelCapabilities } from '../../../../../shared/runners.ts'
import { useText } from '../../../../core/i18n.ts'
import { Tooltip } from '../../../../ui/Tooltip.tsx'

/**
 * The order here is the order on screen. Each `id` must be a field of the capabilities object, and
 * `as const` keeps ids and text keys exact, so both lookups are checked by type.
 */
const KINDS = [
  { id: 'reasoning', Icon: Brain, label: 'desktop.localRunners.capabilities.thinking' },
  { id: 'imageInput', Icon: Eye, label: 'desktop.localRunners.capabilities.imageInput' },
  { id: 'imageGeneration', Icon: ImagePlus, label: 'desktop.localRunners.capabilities.imageGeneration' },
  { id: 'imageEditing', Icon: Wand, label: 'desktop.localRunners.capabilities.imageEditing' },
] as const

interface Props {
  capabilities: LocalRunnerModelCapabilities
  compact?: boolean
}

/** What a model can do beyond writing text. */
export function ModelCapabilityBadges({ capabilities, compact = false }: Props) {
  const t = useText()
  // A flag that is false or absent drops its icon; with only `reasoning` and `imageInput` set, two
  // icons remain.
  const known = KINDS.filter(({ id }) => capabilities[id])
  // Returning null avoids an empty span, which would still take up a gap in a flex row such as the
  // one in `ModelToggle`.
  if (known.length === 0) return null
  return (
    <span className="flex shrink-0 gap-1">
      {known.map(({ id, Icon, label }) => (
        <Tooltip key={id} text={t(label)}>
          <span
            role="img"
            aria-label={t(label)}
            className={`grid place-items-center rounded-xs bg-press text-muted ${compact ? 'size-4' : 'size-5'}`}
          >
            <Icon size={compact ? 10 : 12} aria-hidden />
          </span>
        </Tooltip>
      ))}
    </span>
  )
}
