/*
 * Renders the options of a question as tiles, in a plain and a source variant. Both variants share
 * one frame, which handles the empty case, the guide line and the marking of tiles, and calls back
 * to the variant for the tile itself. The selection comes in as ids and clicks go out through
 * onSelect, so the caller decides what a click does to it.
 */
import type { ReactNode } from 'react'
import type { SetupWizardAudit, SetupWizardOption } from '../../../api/setup-wizard.ts'
import { useText } from '../../../core/i18n.ts'
import { Tooltip } from '../../../ui/Tooltip.tsx'
import { OnboardingChoiceGuide } from '../frame/OnboardingChoiceGuide.tsx'
import { isNamed } from '../logic/options.ts'
import { OnboardingOptionTile } from './OnboardingOptionTile.tsx'
import { OnboardingSourceTile } from './OnboardingSourceTile.tsx'
import { sourceStatusLabel, sourceTooltip } from './source-status.ts'

interface ListProps {
  options: readonly SetupWizardOption[]
  selectedIds: readonly string[]
  multiple: boolean
  gridOnWide?: boolean
  onSelect(option: SetupWizardOption): void
}

interface FrameProps extends ListProps {
  /**
   * Results are placed straight into a mapped array, so each returned element must carry its own
   * key.
   */
  tileOf(option: SetupWizardOption, position: number, mark: { selected: boolean; primary: boolean }): ReactNode
}

function Choices({ options, selectedIds, multiple, gridOnWide, tileOf }: Omit<FrameProps, 'onSelect'>) {
  const t = useText()
  // With no options, the guide and its selected count are left out along with the tiles.
  if (options.length === 0)
    return (
      <p role="status" className="rounded-lg border border-line px-3.5 py-3 text-muted">
        {t('onboarding.tunnel.emptyOptions')}
      </p>
    )
  // In a multiple choice the id selected first is marked as primary: with legal and tech selected
  // in that order, legal is primary and tech merely selected, wherever their tiles stand. A single
  // choice gives an empty list, so no tile is primary.
  const first = multiple ? selectedIds.slice(0, 1) : []
  return (
    <div>
      <OnboardingChoiceGuide
        multiple={multiple}
        singleLabel={t('onboarding.tunnel.singleChoiceLabel')}
        multipleLabel={t('onboarding.tunnel.multipleChoiceLabel')}
        selectedCountLabel={t('onboarding.tunnel.selectedCount', { count: selectedIds.length })}
        tip={t('onboarding.tunnel.tooltip.multipleChoice')}
      />
      <div className={`grid gap-2 ${gridOnWide ? 'sm:grid-cols-2' : ''}`}>
        {options.map((option, position) =>
          tileOf(option, position, { selected: isNamed(option, selectedIds), primary: isNamed(option, first) }),
        )}
      </div>
    </div>
  )
}

export function OnboardingChoiceList({
  onSelect,
  iconForOption,
  ...list
}: ListProps & {
  /**
   * May be left out, or return nothing for some options; those tiles then have no icon.
   */
  iconForOption?(option: SetupWizardOption): ReactNode
}) {
  // The warning needs highRisk to be exactly true, so a missing or merely truthy value does not
  // trigger it. Tiles turn compact together with the two-column grid.
  return (
    <Choices
      {...list}
      tileOf={(option, position, mark) => (
        <OnboardingOptionTile
          key={option.id}
          {...mark}
          multiple={list.multiple}
          recommended={option.recommended}
          warning={option.metadata?.['highRisk'] === true}
          heading={option.label}
          supporting={option.description}
          icon={iconForOption?.(option)}
          compact={list.gridOnWide ?? false}
          delayIndex={position}
          onClick={() => onSelect(option)}
        />
      )}
    />
  )
}

export function OnboardingSourceChoiceList({
  onSelect,
  audit,
  ...list
}: ListProps & {
  /**
   * Only passed on to work out the status line of each source; undefined is accepted while there
   * is no audit.
   */
  audit: SetupWizardAudit | undefined
}) {
  const t = useText()
  return (
    <Choices
      {...list}
      tileOf={(option, position, mark) => {
        // Without a tip the tooltip wrapper stays but is disabled, and the tile hides its help
        // icon, so the layout is the same either way.
        const tip = sourceTooltip(t, option)
        return (
          <Tooltip key={option.id} text={tip ?? ''} disabled={!tip} delay={120} className="flex min-w-0">
            <OnboardingSourceTile
              {...mark}
              multiple={list.multiple}
              recommended={option.recommended}
              heading={option.label}
              supporting={option.description}
              consequence={sourceStatusLabel(t, option, audit)}
              showHelpIcon={Boolean(tip)}
              delayIndex={position}
              onClick={() => onSelect(option)}
            />
          </Tooltip>
        )
      }}
    />
  )
}
