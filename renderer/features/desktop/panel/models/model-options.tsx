/*
 * Builds the options of the model picker from the provider entries of the catalogue, or from the
 * fallback entries when it has none. Missing runners are dropped first, then an entry turns into
 * its ready models or, lacking those, into one disabled row that carries a sign-in button. The
 * group fields are repeated on each option, so a flat list still tells which runner an option
 * belongs to.
 */
import type { CodexRuntimeSnapshot } from '../../../../../shared/bridge/codexRuntime.ts'
import type { ToolDescriptor } from '../../../../../shared/bridge/tools.ts'
import {
  runnerProviderLabel,
  type LocalRunnerModelCatalog,
  type LocalRunnerProvider,
  type LocalRunnerProviderCatalog,
} from '../../../../../shared/runners.ts'
import type { Translate } from '../../../../core/i18n.ts'
import { Button } from '../../../../ui/Button.tsx'
import type { SelectOption } from '../../../../ui/select/options.ts'
import { Spinner } from '../../../../ui/Spinner.tsx'
import { byProvider } from '../../rules/providers.ts'
import { runnerMessage } from '../../rules/runner-messages.ts'
import { keyOfModel } from '../../rules/selection.ts'
import { fallbackProviderCatalog, localRunnerProviderStateText, readyModelsOf } from './catalog.ts'
import { ModelCapabilityBadges } from './ModelCapabilityBadges.tsx'

interface Given {
  catalog: LocalRunnerModelCatalog
  runtime: CodexRuntimeSnapshot
  tools: readonly ToolDescriptor[]
  /** The action in progress. */
  busy: string | null
  /**
   * Gets the provider alone; marking the sign-in as busy is left to the caller, who passes it back
   * through `busy`.
   */
  onLogin(provider: LocalRunnerProvider): void
  t: Translate
}

function optionsOf(entry: LocalRunnerProviderCatalog, { busy, onLogin, t }: Given): SelectOption[] {
  const { provider, label, actions, lastError } = entry
  const models = readyModelsOf(entry)
  const group = {
    group: provider,
    groupLabel: label,
    groupDescription: localRunnerProviderStateText(entry, t),
    groupBadge: String(models.length),
  }
  // Just the first action is offered. An entry with neither a ready model nor an action passes the
  // branch below and maps an empty list, so it adds no option at all.
  const [action] = actions
  if (models.length === 0 && action) {
    // The key has to be spelled as `signIn` in runner-panel.ts spells it, such as `login-codex`,
    // or the spinner would not show and the button could be pressed again.
    const isBusy = busy === `login-${provider}`
    return [
      {
        ...group,
        value: `__runner-login:${provider}`,
        label,
        description: runnerMessage(lastError ?? '', t) || group.groupDescription,
        disabled: true,
        action: (
          <Button
            variant="secondary"
            size="sm"
            disabled={isBusy}
            onClick={(event) => {
              // Stops the click here, so that handlers further out do not take a sign-in for a
              // click on the row.
              event.stopPropagation()
              onLogin(provider)
            }}
          >
            {isBusy && <Spinner />}
            {runnerMessage(action.label, t)}
          </Button>
        ),
      },
    ]
  }
  // Empty descriptions and the `false` of a model that can edit repositories are filtered out
  // before joining, so no separator is left standing without text.
  return models.map((model) => ({
    ...group,
    value: keyOfModel(model),
    label: model.label,
    description: [
      runnerProviderLabel(model.provider),
      runnerMessage(model.description ?? '', t),
      !model.capabilities.repoEdits && t('desktop.localRunners.execution.localResponse'),
    ]
      .filter(Boolean)
      .join(' · '),
    trailing: <ModelCapabilityBadges capabilities={model.capabilities} />,
  }))
}

/** Every ready model as a choice, by runner; a runner without one offers its sign-in. */
export function runnerModelOptions(given: Given): SelectOption[] {
  const { catalog, runtime, tools, t } = given
  const providers =
    catalog.providers.length > 0
      ? catalog.providers.toSorted(byProvider)
      : fallbackProviderCatalog(catalog, runtime, tools, t)
  // 'needs_setup', 'error' and 'not_executable' entries pass, which is how their state text and
  // sign-in reach the picker.
  return providers.filter(({ state }) => state !== 'missing').flatMap((entry) => optionsOf(entry, given))
}
