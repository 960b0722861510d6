/*
 * Draws the access presets as a group of choice cards and frames them in a section with a header.
 * Both components are controlled: the chosen card follows from `value`, a press goes straight up
 * through `onChange`, and nothing is stored here. The section adds a callout for `custom`, a value
 * that none of the cards stands for, and its button leads on through `onRefine`.
 */
import { Ban, Eye, ShieldCheck, Zap, type LucideIcon } from 'lucide-react'
import { useText } from '../../../core/i18n.ts'
import { Badge } from '../../../ui/Badge.tsx'
import { Button } from '../../../ui/Button.tsx'
import { ChoiceCard } from '../../../ui/ChoiceCard.tsx'
import { hueStyle, type Hue } from '../../../ui/format/hues.ts'
import { Callout } from '../../../ui/layout/Callout.tsx'
import type { SimpleAccessPreset } from '../../../../shared/tool-access/presets.ts'
import { ToolAccessInfoTip, ToolAccessSectionHeader } from './ToolAccessInfoTip.tsx'

/**
 * The order here is the order on screen. The first entry of each row is also the React key, the
 * value given to `onChange` and the last part of the keys for title, hint and tooltip, so a new
 * preset needs those three texts as well.
 */
const PRESETS: [SimpleAccessPreset, LucideIcon, Hue][] = [
  ['none', Ban, 'slate'],
  ['read', Eye, 'cyan'],
  ['supervised', ShieldCheck, 'blue'],
  ['all', Zap, 'violet'],
]
/**
 * Class names are written out whole because Tailwind finds them by scanning the source; put
 * together from parts they would get no styles. The keys are also the type of `density`. As these
 * are minimum heights, a longer text can still make a card grow.
 */
const HEIGHTS = { compact: 'min-h-18.5', regular: 'min-h-23', wide: 'min-h-29.5' }

interface Props {
  /**
   * `custom` and null equal no preset, so with either of them none of the cards is marked as
   * chosen.
   */
  value: SimpleAccessPreset | 'custom' | null
  disabled: boolean
  onChange(preset: SimpleAccessPreset): void
  density?: keyof typeof HEIGHTS
}

/** The four answers that most people need. Pressing the present one applies it again. */
export function SimplePresetCards({ value, disabled, onChange, density = 'regular' }: Props) {
  const t = useText()
  return (
    <div className="@container">
      <div
        role="group"
        aria-label={t('agent.toolAccess.simplePresetTitle')}
        className={`grid gap-2 @md:grid-cols-2 ${density === 'wide' ? '@4xl:grid-cols-4' : ''}`}
      >
        {PRESETS.map(([preset, Icon, hue]) => (
          <div key={preset} className={`relative flex ${HEIGHTS[density]}`}>
            <ChoiceCard
              icon={
                <span
                  className="grid size-8 shrink-0 place-items-center rounded-md bg-(--hue)/12 text-(--hue)"
                  style={hueStyle(hue)}
                >
                  <Icon size={16} aria-hidden />
                </span>
              }
              title={t(`agent.toolAccess.simplePreset.${preset}`)}
              badge={
                preset === 'supervised' && (
                  <Badge variant="accent" className="py-0.5!">
                    {t('agent.toolAccess.recommendedBadge')}
                  </Badge>
                )
              }
              description={<span className="block pr-6">{t(`agent.toolAccess.simplePresetHint.${preset}`)}</span>}
              isChosen={preset === value}
              disabled={disabled}
              onChoose={() => onChange(preset)}
            />
            <ToolAccessInfoTip
              text={t(`agent.toolAccess.simplePresetTooltip.${preset}`)}
              className="absolute! right-2 bottom-2 size-5!"
            />
          </div>
        ))}
      </div>
    </div>
  )
}

interface SectionProps extends Props {
  onRefine(): void
}

/**
 * Keeps `onRefine` for the callout and passes the rest on unchanged, so a `density` left out here
 * still falls back to `regular` in the cards. The callout needs both a `custom` value and an
 * enabled section.
 */
export function SimplePresetSection({ onRefine, ...cards }: SectionProps) {
  const t = useText()
  return (
    <section>
      <ToolAccessSectionHeader
        title={t('agent.toolAccess.simplePresetTitle')}
        description={t('agent.toolAccess.simplePresetHint')}
        tooltip={t('agent.toolAccess.simplePresetTooltip')}
      />
      {cards.value === 'custom' && !cards.disabled && (
        <Callout
          className="mb-3"
          action={
            <Button variant="secondary" size="sm" onClick={onRefine}>
              {t('agent.toolAccess.openExpert')}
            </Button>
          }
        >
          <strong className="font-semibold">{t('agent.toolAccess.simpleCustomTitle')}</strong>{' '}
          <span className="text-muted">{t('agent.toolAccess.simpleCustomHint')}</span>
        </Callout>
      )}
      <SimplePresetCards {...cards} />
    </section>
  )
}
