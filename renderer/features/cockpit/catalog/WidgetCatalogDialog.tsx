import type { WidgetConfig } from '../../../api/cockpit-views.ts'
import { useText } from '../../../core/i18n.ts'
import { Modal } from '../../../ui/Modal.tsx'
import type { CockpitPlace } from '../data/views.ts'
import type { PresetMode } from '../logic/edits.ts'
import { COCKPIT_WIDGET_REGISTRY } from '../registry.ts'

interface Props {
  isOpen: boolean
  onClose(): void
  place: CockpitPlace
  lockProjectId: string | undefined
  hasWidgets: boolean
  /** It stays open: several widgets are often added at once. */
  onAdd(widgetType: string, config?: WidgetConfig): void
  onApplyPreset: ((presetId: string, mode: PresetMode) => void) | undefined
}

/** Everything that can be placed on a view. */
export default function WidgetCatalogDialog({ isOpen, onClose, onAdd }: Props) {
  const t = useText()
  const offered = [...COCKPIT_WIDGET_REGISTRY.values()].filter(
    ({ type, Component }) => Component && type !== 'humanGates',
  )
  return (
    <Modal isOpen={isOpen} onClose={onClose} title={t('cockpit.widgets.addTitle')} size="2xl">
      <ul className="grid gap-2 sm:grid-cols-2">
        {offered.map(({ type, titleKey, descriptionKey, icon: Icon }) => (
          <li key={type}>
            <button
              type="button"
              onClick={() => onAdd(type)}
              className="flex w-full gap-3 rounded-lg border border-line p-3 text-left transition hover:bg-hover"
            >
              <Icon size={16} className="mt-0.5 shrink-0 text-muted" aria-hidden />
              <span className="grid min-w-0">
                <span className="font-medium">{t(titleKey)}</span>
                <span className="text-xs text-muted">{t(descriptionKey)}</span>
              </span>
            </button>
          </li>
        ))}
      </ul>
    </Modal>
  )
}
