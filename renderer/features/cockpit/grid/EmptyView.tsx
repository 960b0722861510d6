/*
 * Fills a canvas that has no items with a message and, if the caller allows adding, with buttons
 * to start from. The grid passes the callbacks only while editing, so otherwise the message stands
 * alone.
 */
import { LayoutDashboard, Plus } from 'lucide-react'
import { useText } from '../../../core/i18n.ts'
import { Button } from '../../../ui/Button.tsx'
import { PaneEmpty } from '../../../ui/layout/PaneState.tsx'
import { COCKPIT_PRESETS } from '../presets.ts'

interface Props {
  /**
   * Governs the whole row of buttons: without it the presets are missing too, even if
   * onApplyPreset is given.
   */
  onAddWidget?: (() => void) | undefined
  /**
   * Receives the id of the preset pressed; the first two presets are offered.
   */
  onApplyPreset?: ((presetId: string) => void) | undefined
}

/** A dashboard without widgets, and the ways to begin. */
export function EmptyView({ onAddWidget, onApplyPreset }: Props) {
  const t = useText()
  return (
    <PaneEmpty
      icon={<LayoutDashboard />}
      title={t('cockpit.emptyView.title')}
      description={t('cockpit.emptyView.description')}
      action={
        onAddWidget && (
          <div className="flex flex-wrap justify-center gap-2">
            {onApplyPreset &&
              COCKPIT_PRESETS.slice(0, 2).map(({ id, titleKey, metaKey }) => (
                <Button key={id} variant="secondary" onClick={() => onApplyPreset(id)}>
                  {t(titleKey)}
                  <span className="text-xs font-normal text-muted">{t(metaKey)}</span>
                </Button>
              ))}
            <Button onClick={onAddWidget}>
              <Plus size={14} aria-hidden />
              {t('cockpit.widgets.addTitle')}
            </Button>
          </div>
        )
      }
    />
  )
}
