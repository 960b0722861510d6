/*
 * Offers a preset as a card that applies it at a click, or first asks how when the view already
 * has widgets. The question takes the place of the card and leads to completing, replacing or
 * going back. What either mode does to the widgets is up to the caller of onApply.
 */
import { LayoutTemplate } from 'lucide-react'
import { useState } from 'react'
import { useText } from '../../../core/i18n.ts'
import { Button } from '../../../ui/Button.tsx'
import type { PresetMode } from '../logic/edits.ts'
import type { CockpitPreset } from '../presets.ts'
import { definitionOf } from '../registry.ts'

interface Props {
  preset: CockpitPreset
  /** Then somebody has to say what becomes of them. */
  hasWidgets: boolean
  /**
   * Gets "complete" without a question when there are no widgets, as there is then nothing to
   * replace.
   */
  onApply(mode: PresetMode): void
}

/**
 * An arrangement of six shows the names of its first four widgets. Those four need different
 * types, which serve as keys, and each type has to be in the registry, because its title is read
 * without a check.
 */
const NAMED = 4

/** A ready arrangement. */
export function WidgetPresetCard({ preset: { titleKey, descriptionKey, metaKey, items }, hasWidgets, onApply }: Props) {
  const t = useText()
  // Only cancelling sets it back. Applying leaves the question open, which does not show in the
  // catalog dialog, since that closes afterwards.
  const [isAsking, setAsking] = useState(false)
  const ask = () => setAsking(true)
  if (isAsking)
    return (
      <li className="grid content-start gap-2 rounded-lg border border-accent p-3">
        <p className="font-medium">{t('cockpit.presets.applyTo')}</p>
        <div className="flex flex-wrap gap-1.5">
          <Button size="sm" onClick={() => onApply('complete')}>
            {t('cockpit.presets.complete')}
          </Button>
          <Button size="sm" variant="secondary" onClick={() => onApply('replace')}>
            {t('cockpit.presets.replace')}
          </Button>
          <Button size="sm" variant="ghost" onClick={() => setAsking(false)}>
            {t('common.cancel')}
          </Button>
        </div>
      </li>
    )
  return (
    <li>
      <button
        type="button"
        aria-haspopup={hasWidgets || undefined}
        onClick={() => (hasWidgets ? ask() : onApply('complete'))}
        className="flex size-full gap-3 rounded-lg border border-line p-3 text-left transition hover:border-line-strong hover:bg-hover"
      >
        <LayoutTemplate size={16} className="mt-0.5 shrink-0 text-muted" aria-hidden />
        <span className="grid min-w-0 flex-1 content-start">
          <span className="font-medium">{t(titleKey)}</span>
          <span className="line-clamp-2 text-xs text-muted">{t(descriptionKey)}</span>
          <span className="mt-1.5 flex flex-wrap gap-1">
            {items.slice(0, NAMED).map(({ widgetType }) => (
              <span key={widgetType} className="rounded-sm border border-line px-1.5 py-0.5 text-2xs text-muted">
                {t(definitionOf(widgetType)!.titleKey)}
              </span>
            ))}
          </span>
          <span className="mt-1 text-2xs text-faint">{t(metaKey)}</span>
        </span>
      </button>
    </li>
  )
}
