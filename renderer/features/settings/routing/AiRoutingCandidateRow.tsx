/*
 * Draws one source of a route as a list row with its place, label, state and the buttons that move
 * or remove it, and exports the pieces that the source picker shares with it. The row holds no
 * state: a press calls back to the parent, which changes the route and passes new props. Icons and
 * the second line of text are derived from the catalogue entry alone, so a source reads the same
 * in the route and in the picker.
 */
import { AudioLines, Brain, Brush, ChevronDown, ChevronUp, Eye, Image, Monitor, Server, X } from 'lucide-react'
import type { ReactElement, ReactNode } from 'react'
import type { AiRoutingCatalogCandidate } from '../../../api/ai-config.ts'
import { useText, type Translate } from '../../../core/i18n.ts'
import type { TextKey } from '../../../core/texts.ts'
import { Badge } from '../../../ui/Badge.tsx'
import { IconButton } from '../../../ui/IconButton.tsx'
import { Tooltip } from '../../../ui/Tooltip.tsx'
import { AI_ROUTING_REASON_KEYS } from './routes.ts'

type Source = AiRoutingCatalogCandidate

/**
 * The order here is the order of the icons on screen. The names are checked against the
 * capabilities type, and a capability that is absent or false shows no icon.
 */
const CAPABILITIES: readonly [name: keyof Source['capabilities'], label: TextKey, icon: ReactNode][] = [
  ['reasoning', 'aiRouting.capability.reasoning', <Brain key="reasoning" />],
  ['imageInput', 'aiRouting.capability.vision', <Eye key="vision" />],
  ['imageGeneration', 'aiRouting.capability.image', <Image key="image" />],
  ['imageEditing', 'aiRouting.capability.imageEdit', <Brush key="edit" />],
  ['audioTranscription', 'aiRouting.capability.transcription', <AudioLines key="audio" />],
  ['local', 'aiRouting.source.localApp', <Monitor key="local" />],
]

/** What a source can do; there is no room for it in a narrow row. */
export function AiRoutingCapabilityIcons({ capabilities }: Pick<Source, 'capabilities'>) {
  const t = useText()
  return (
    <span className="flex shrink-0 gap-1.5 text-faint @max-[520px]:hidden [&_svg]:size-3.5">
      {CAPABILITIES.filter(([name]) => capabilities?.[name]).map(([name, label, icon]) => (
        <Tooltip key={name} text={t(label)}>
          <span role="img" aria-label={t(label)}>
            {icon}
          </span>
        </Tooltip>
      ))}
    </span>
  )
}

export const AiRoutingSourceIcon = ({ sourceType }: Pick<Source, 'sourceType'>) => {
  // Anything but a local desktop source gets the server icon, profiles included.
  const Icon = sourceType === 'local_desktop' ? Monitor : Server
  return <Icon size={16} aria-hidden className="shrink-0 text-muted" />
}

/** Where a source is, or why it can't be used. */
export function sourceLine(source: Source, isUsable: boolean, t: Translate): string {
  // The reason is looked for in three steps: a translated text for a known code, then the text
  // that came with the source, then a general one. A code that the table lacks therefore still
  // shows something.
  if (!isUsable) {
    const key = AI_ROUTING_REASON_KEYS[source.unavailableReasonCode ?? '']
    return key ? t(key) : source.unavailableReason || t('aiRouting.reason.unavailable')
  }
  const { machineCount = 0, machineName, machineLabel, sourceLabel, sourceIsBuiltInServer } = source
  // The count goes before the name: with a `machineCount` of 3 the line tells how many machines
  // have the source, even if a `machineName` is there too. A count of 1, or none, falls through to
  // the names.
  if (machineCount > 1) return t('aiRouting.availableOnMachines', { count: machineCount })
  if (machineName) return machineName
  return sourceIsBuiltInServer ? t('aiRouting.source.builtInServer') : machineLabel || sourceLabel
}

interface ActionProps {
  icon: ReactElement
  label: string
  about: string
  /**
   * Sets `aria-disabled` rather than `disabled`; when false the attribute is left out, so the
   * dimmed style doesn't apply.
   */
  isOff: boolean
  onPress(): void
}

/** It stays in the order of the keys when there is nothing to do: the focus would be lost. */
const AiRoutingIconButton = ({ isOff, onPress, ...look }: ActionProps) => (
  <IconButton
    {...look}
    size="sm"
    aria-disabled={isOff || undefined}
    className="aria-disabled:opacity-40"
    onClick={() => {
      // `aria-disabled` only announces the state and doesn't stop clicks, so the press has to be
      // held back here.
      if (!isOff) onPress()
    }}
  />
)

interface Props {
  candidate: Source
  /** Its index in the route. */
  place: number
  isLast: boolean
  /** It can't be taken out. */
  isKept: boolean
  /**
   * -1 moves the source towards the front, where it is asked earlier, and 1 towards the end.
   */
  onMove(by: 1 | -1): void
  onRemove(): void
}

export function AiRoutingCandidateRow({ candidate, place, isLast, isKept, onMove, onRemove }: Props) {
  const t = useText()
  // Wider than the test in the picker: there a source must be `available` to be chosen, while here
  // any status other than `unavailable` counts as usable.
  const isUsable = candidate.status !== 'unavailable'
  // Being unavailable outweighs the place: a first source that can't be used gets the warning
  // colours, not the success ones. Usable sources after the first stay neutral.
  const look = !isUsable
    ? 'border-warning/40 bg-warning/6'
    : place === 0
      ? 'border-success/40 bg-success/6'
      : 'border-line'
  return (
    <li className={`flex items-center gap-2.5 rounded-md border py-2 pr-1.5 pl-3 ${look}`}>
      <span className="w-3 shrink-0 text-xs text-faint tabular-nums">{place + 1}</span>
      <AiRoutingSourceIcon sourceType={candidate.sourceType} />
      <div className="min-w-0 flex-1">
        <p className="flex flex-wrap items-center gap-x-2 gap-y-1">
          <span className="font-medium wrap-anywhere">{candidate.label}</span>
          {place > 0 && <Badge>{t('aiRouting.fallbackBadge')}</Badge>}
          {!isUsable && <Badge variant="warning">{t('aiRouting.unavailableBadge')}</Badge>}
        </p>
        <p className="text-xs leading-4.5 wrap-anywhere text-muted">{sourceLine(candidate, isUsable, t)}</p>
      </div>
      <AiRoutingCapabilityIcons capabilities={candidate.capabilities} />
      <div className="flex shrink-0">
        <AiRoutingIconButton
          icon={<ChevronUp />}
          label={t('aiRouting.moveUp')}
          about={candidate.label}
          isOff={place === 0}
          onPress={() => onMove(-1)}
        />
        <AiRoutingIconButton
          icon={<ChevronDown />}
          label={t('aiRouting.moveDown')}
          about={candidate.label}
          isOff={isLast}
          onPress={() => onMove(1)}
        />
        <AiRoutingIconButton
          icon={<X />}
          label={t(isKept ? 'aiRouting.defaultSourceKept' : 'aiRouting.remove')}
          about={candidate.label}
          isOff={isKept}
          onPress={onRemove}
        />
      </div>
    </li>
  )
}
