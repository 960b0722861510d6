/*
 * Renders one model as a full-width toggle button with its name, capabilities, description and
 * sharing state. It keeps no state of its own: a press calls `onPress`, and the look changes when
 * the parent passes a new `isShared`.
 */
import { runnerProviderLabel, type LocalRunnerModelOption } from '../../../../../shared/runners.ts'
import { useText } from '../../../../core/i18n.ts'
import { Badge } from '../../../../ui/Badge.tsx'
import { runnerMessage } from '../../rules/runner-messages.ts'
import { ModelCapabilityBadges } from './ModelCapabilityBadges.tsx'

interface Props {
  model: LocalRunnerModelOption
  /**
   * Chooses two different texts: the action names what a press would do, the badge what holds now.
   * A shared model reads `remove` in the first and `shared` in the second.
   */
  isShared: boolean
  disabled: boolean
  onPress(): void
}

/** One ready model: a press shares it with the workspace, or takes it back. */
export function ModelToggle({ model, isShared, disabled, onPress }: Props) {
  // A missing description is passed on as an empty string, and if no message comes back the line
  // shows the provider's label instead.
  const t = useText()
  // The action word stays transparent until hover or keyboard focus; on touch screens, which lack
  // hover, it is always visible.
  return (
    <button
      type="button"
      aria-pressed={isShared}
      disabled={disabled}
      className="group flex w-full items-center gap-3 rounded-md px-2 py-2 text-left transition enabled:hover:bg-hover disabled:opacity-60"
      onClick={onPress}
    >
      <span className="min-w-0 flex-1">
        <span className="flex items-center gap-2 leading-4.5 font-medium">
          <span className="truncate">{model.label}</span>
          <ModelCapabilityBadges capabilities={model.capabilities} compact />
        </span>
        <span className="block truncate text-xs leading-4 text-muted">
          {runnerMessage(model.description ?? '', t) || runnerProviderLabel(model.provider)}
        </span>
      </span>
      <span className="text-xs text-accent-text opacity-0 group-hover:opacity-100 group-focus-visible:opacity-100 pointer-coarse:opacity-100">
        {t(`desktop.localRunners.share.action.${isShared ? 'remove' : 'share'}`)}
      </span>
      <Badge variant={isShared ? 'success' : 'default'}>
        {t(`desktop.localRunners.share.state.${isShared ? 'shared' : 'private'}`)}
      </Badge>
    </button>
  )
}
