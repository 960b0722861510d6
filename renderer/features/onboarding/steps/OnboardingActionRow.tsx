/*
 * Draws one proposed action as a list row, with its kind, description and guide steps. Applicable
 * actions get a checkbox, the others an icon in the same place, so the titles line up. The parent
 * decides what is selected and allowed; the row only reports the toggle.
 */
import { Hand, Minus } from 'lucide-react'
import type { SetupWizardAction } from '../../../api/setup-wizard.ts'
import { useText } from '../../../core/i18n.ts'
import { phrase } from '../../../core/names.ts'
import { Badge } from '../../../ui/Badge.tsx'
import { Checkbox } from '../../../ui/Checkbox.tsx'
import { Tag } from '../../../ui/layout/Tag.tsx'
import { isApplicable } from '../logic/draft.ts'
import { guideStepsOf } from '../logic/preview.ts'

/**
 * A kind needs an entry here and a label of the same name among the translations.
 */
const HUES = { create: 'emerald', modify: 'indigo', manual: 'amber', unchanged: 'slate' } as const

interface Props {
  action: SetupWizardAction
  selected: boolean
  /**
   * When false, an applicable action gets a warning badge, but its checkbox can still be used.
   */
  allowed: boolean
  onToggle(): void
}

/** One change of the proposal; those of a block are chosen together. */
export function OnboardingActionRow({ action, selected, allowed, onToggle }: Props) {
  const t = useText()
  const { kind, title, description, metadata } = action
  // Three steps at most, and an empty list when the metadata has none, in which case no list is
  // drawn. The text of a step is also its React key, so steps should differ from one another.
  const steps = guideStepsOf(metadata)
  // Seen only when the action is not applicable: a hand for manual work, a dash for the rest.
  const Glyph = kind === 'manual' ? Hand : Minus
  return (
    <li className="flex items-start gap-3 border-t border-line px-3 py-2.5 first:border-0">
      <span className="mt-0.5 grid size-4 shrink-0 place-items-center text-faint">
        {isApplicable(action) ? (
          <Checkbox
            checked={selected}
            ariaLabel={phrase(t(selected ? 'workspaceSetup.unselectBlock' : 'workspaceSetup.selectBlock'), ': ', title)}
            onChange={onToggle}
          />
        ) : (
          <Glyph size={14} aria-hidden />
        )}
      </span>
      <div className="min-w-0 flex-1">
        <p className="flex flex-wrap items-center gap-x-2 gap-y-1 leading-5 font-medium">
          {title}
          <Tag hue={HUES[kind]}>{t(`workspaceSetup.actionKind.${kind}`)}</Tag>
          {isApplicable(action) && !allowed && <Badge variant="warning">{t('workspaceSetup.permissionMissing')}</Badge>}
        </p>
        {description && <p className="mt-0.5 leading-4.5 text-muted">{description}</p>}
        {steps.length > 0 && (
          <ol className="mt-1 list-inside list-decimal text-xs leading-4.5 text-muted">
            {steps.map((step) => (
              <li key={step}>{step}</li>
            ))}
          </ol>
        )}
      </div>
    </li>
  )
}
