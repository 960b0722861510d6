/*
 * Shows the models on offer for the chosen target in a searchable select, with icons for what each
 * can do. The catalog becomes options, and the chosen value is split back into provider and model
 * for the parent. One line below the select tells the state: loading comes first, then an error,
 * then what is missing or a general hint. Where something is missing that can be settled on this
 * computer, a button leads to the right place.
 */
import { Brain, Eye, Image, PencilLine, RefreshCw, type LucideIcon } from 'lucide-react'
import type { LocalRunnerCatalog, LocalRunnerModel } from '../../../api/local-runners.ts'
import { usePlatform } from '../../../contexts/platform.tsx'
import { useText } from '../../../core/i18n.ts'
import type { TextKey } from '../../../core/texts.ts'
import { Button } from '../../../ui/Button.tsx'
import { SelectField } from '../../../ui/select/SelectField.tsx'
import { Tooltip } from '../../../ui/Tooltip.tsx'
import { openThisComputer } from '../../desktop/public.ts'
import {
  buildLocalModelOptions,
  formatLocalModelValue,
  getLocalRunnerProviderLabels,
  parseLocalModelValue,
} from '../../tool-access/public.ts'
import type { LocalRunnerTargetPickerProps } from './LocalRunnerTargetPicker.tsx'

/**
 * The order here is the order of the icons. Names are checked against the model's capabilities, so
 * one that doesn't exist fails to compile.
 */
const CAPABILITIES: [keyof LocalRunnerModel['capabilities'], TextKey, LucideIcon][] = [
  ['reasoning', 'agent.localRunner.capabilities.thinking', Brain],
  ['imageInput', 'agent.localRunner.capabilities.imageInput', Eye],
  ['imageGeneration', 'agent.localRunner.capabilities.imageGeneration', Image],
  ['imageEditing', 'agent.localRunner.capabilities.imageEditing', PencilLine],
]

/**
 * Each icon has its label twice, as a tooltip and for screen readers, since it stands without
 * words.
 */
function Capabilities({ capabilities }: Pick<LocalRunnerModel, 'capabilities'>) {
  const t = useText()
  return (
    <span className="flex shrink-0 items-center gap-1 text-faint">
      {CAPABILITIES.filter(([name]) => capabilities[name]).map(([name, label, Icon]) => (
        <Tooltip key={name} text={t(label)}>
          <Icon size={12} role="img" aria-label={t(label)} />
        </Tooltip>
      ))}
    </span>
  )
}

/**
 * The Record type demands a text for each kind of empty state, so a new kind doesn't compile
 * without one.
 */
const EMPTY_TEXTS: Record<LocalRunnerCatalog['emptyState']['kind'], TextKey> = {
  open_desktop: 'agent.localRunner.empty.openDesktop',
  share_model: 'agent.localRunner.empty.shareModel',
  link_repo: 'agent.localRunner.empty.linkRepo',
  connect_model: 'agent.localRunner.empty.connectModel',
  none: 'agent.localRunner.model.empty',
}

/** The part of “This computer” that settles what is missing. */
const PLACES = { share_model: 'models', link_repo: 'repositories', connect_model: 'models' } as const

/** One of the models that computers of the workspace offer. */
export function LocalRunnerModelField(props: LocalRunnerTargetPickerProps) {
  const { catalog, loading, error, provider, model, targetMode, hostId, disabled = false, onRefresh } = props
  const t = useText()
  const title = t('agent.localRunner.model.title')
  // The capabilities are taken out of each option and come back as icons. An option with none of
  // them true gets no trailing part, so no empty element takes up room.
  const options = buildLocalModelOptions(
    catalog,
    getLocalRunnerProviderLabels(t),
    targetMode,
    hostId,
    provider,
    model,
    t,
  ).map(({ capabilities, ...option }) =>
    capabilities && CAPABILITIES.some(([name]) => capabilities[name])
      ? { ...option, trailing: <Capabilities capabilities={capabilities} /> }
      : option,
  )
  const { kind } = catalog.emptyState
  // An error goes before the reason from the catalog. The fallback covers a kind that arrives at
  // run time without being in the table.
  const empty = error ?? t(EMPTY_TEXTS[kind] ?? EMPTY_TEXTS.none)
  // 'open_desktop' and 'none' have no entry and so no button; 'share_model' leads to 'models'. The
  // check with in is what makes the cast below it hold.
  const place = kind in PLACES ? PLACES[kind as keyof typeof PLACES] : undefined
  // Without the desktop part of the platform there is no computer to open, and the button stays
  // away.
  const hasComputer = Boolean(usePlatform()?.desktop)
  // With 'none' nothing is missing, so the hint explains the field instead of repeating the empty
  // message.
  const hint = kind === 'none' ? t('agent.localRunner.model.hint') : empty
  // For a specific host the select stays locked until one is chosen, because the models depend on
  // it.
  return (
    <section className="grid gap-1.5">
      <div className="flex min-h-4 items-center gap-2 text-xs leading-4">
        <span className="font-semibold text-muted">{title}</span>
        {onRefresh && (
          <button
            type="button"
            disabled={disabled || loading}
            onClick={() => void onRefresh()}
            className="-my-1 ml-auto inline-flex items-center gap-1 rounded-sm px-1.5 py-1 text-muted transition hover:bg-hover hover:text-ink disabled:pointer-events-none disabled:opacity-50"
          >
            <RefreshCw size={12} aria-hidden className={loading ? 'animate-spin' : ''} />
            {t('agent.localRunner.model.refresh')}
          </button>
        )}
      </div>
      <SelectField
        ariaLabel={title}
        hint={
          <span className={error && !loading ? 'text-error' : ''}>
            {loading ? t('agent.localRunner.model.loadingHint') : (error ?? hint)}
          </span>
        }
        value={formatLocalModelValue(provider, model)}
        options={options}
        disabled={disabled || loading || (targetMode === 'specific_host' && !hostId)}
        placeholder={t(loading ? 'agent.localRunner.model.loading' : 'agent.localRunner.model.placeholder')}
        searchable
        searchPlaceholder={t('agent.localRunner.model.search')}
        emptyMessage={empty}
        dropdownMaxHeight={360}
        dropdownMinWidth={340}
        onChange={(value) => {
          // Undoes formatLocalModelValue: one option stands for a provider and a model together,
          // so the parent gets both in one call.
          const chosen = parseLocalModelValue(value)
          props.onModelChange(chosen.provider, chosen.model)
        }}
      />
      {place && hasComputer && !disabled && (
        <Button variant="secondary" size="sm" className="justify-self-start" onClick={() => openThisComputer(place)}>
          {t('agent.localRunner.openComputer')}
        </Button>
      )}
    </section>
  )
}
