/*
 * Lets the user choose which ready models are shared with the workspace, and offers a connect
 * button for providers that can be connected. The shared list belongs to the caller: each press
 * works out a complete new list from the props and passes it to `onChange`, and the marks and
 * counts change when that list comes back in. Only the provider opened in the switcher is kept
 * here. Models are compared by the key from `keyOfModel`, so a catalog model and a shared entry
 * match although they are different objects.
 */
import { useState } from 'react'
import type {
  LocalRunnerProvider,
  LocalRunnerProviderCatalog,
  SharedLocalRunnerModel,
} from '../../../../../shared/runners.ts'
import { useText } from '../../../../core/i18n.ts'
import { phrase } from '../../../../core/names.ts'
import { Badge } from '../../../../ui/Badge.tsx'
import { Button } from '../../../../ui/Button.tsx'
import { Spinner } from '../../../../ui/Spinner.tsx'
import { runnerProviderAccent } from '../../rules/providers.ts'
import { runnerMessage } from '../../rules/runner-messages.ts'
import { dedupeSharedModels, keyOfModel } from '../../rules/selection.ts'
import { RunnerEmptyState } from '../RunnerEmptyState.tsx'
import { TabHeader } from '../TabHeader.tsx'
import { localRunnerProviderStateText, sharedReadyModelCount, type ReadyModelGroup } from './catalog.ts'
import { LocalRunnerEntrySwitcher } from './LocalRunnerEntrySwitcher.tsx'
import { ModelToggle } from './ModelToggle.tsx'

interface Props {
  groups: ReadyModelGroup[]
  connectableProviders: LocalRunnerProviderCatalog[]
  sharedModels: SharedLocalRunnerModel[]
  workspaceName: string | undefined
  /**
   * Blocks the sharing controls only; connecting and signing in depend on `connectBusy` alone.
   */
  disabled: boolean
  /** The busy key of a sign-in. */
  connectBusy: string | null
  /**
   * Matters only while there are no groups: it decides between the loading text and the empty
   * text. Groups already present stay visible during a reload.
   */
  catalogLoading: boolean
  /**
   * Receives the whole list that should be shared from now on, not the difference, so removing
   * everything is a call with an empty array.
   */
  onChange(models: SharedLocalRunnerModel[]): void
  onConnect(provider: LocalRunnerProvider): void
}

/** Those that sign in with their maker, who may end that without a word to this computer. */
const SIGNED_IN: readonly LocalRunnerProvider[] = ['codex', 'claude', 'cursor']

/**
 * Reduces a catalog model to the two fields that make up a shared entry, so labels, descriptions
 * and capabilities do not travel along to `onChange`.
 */
const plain = ({ provider, value }: SharedLocalRunnerModel): SharedLocalRunnerModel => ({ provider, value })

/** Which models of this computer the agents of the workspace may use. */
export function WorkspaceSharedModelsSection({ groups, sharedModels, disabled, onChange, ...props }: Props) {
  const t = useText()
  // Null until the user picks a provider. The switcher then shows the first group, and it does so
  // again if the chosen group disappears.
  const [activeId, setActiveId] = useState<string | null>(null)
  const { workspaceName, connectBusy } = props
  const ready = groups.flatMap(({ models }) => models)
  // Compared with `ready.length` to enable the two bulk buttons. With 3 ready models, a count of 3
  // disables sharing all and a count of 0 disables removing all.
  const sharedCount = sharedReadyModelCount(groups, sharedModels)
  // Built once per render from the full shared list, and used both by `toggle` and by each model
  // row to tell whether a model is shared.
  const sharedKeys = new Set(sharedModels.map(keyOfModel))
  const toggle = (model: SharedLocalRunnerModel) => {
    const key = keyOfModel(model)
    const others = sharedModels.filter((shared) => keyOfModel(shared) !== key)
    // Starts from `sharedModels` and not from the ready ones, so a toggle leaves other shared
    // entries in place even if their models are not ready now. With `a` and `b` shared, pressing
    // `b` sends `a`, and pressing `c` sends `a`, `b` and `c`.
    onChange(dedupeSharedModels(sharedKeys.has(key) ? others : [...sharedModels, plain(model)]))
  }
  return (
    <div className="grid gap-3">
      <TabHeader
        title={t('desktop.localRunners.share.title')}
        detail={
          workspaceName
            ? t('desktop.localRunners.share.workspace', { name: workspaceName })
            : t('desktop.localRunners.share.selectWorkspace')
        }
      >
        <Badge className="tabular-nums">{`${sharedCount}/${ready.length}`}</Badge>
      </TabHeader>
      {props.connectableProviders.length > 0 && (
        <ul className="divide-y divide-line rounded-lg border border-line">
          {props.connectableProviders.map((entry) => {
            // The key contains the provider, so one sign-in leaves the other connect buttons
            // usable. The button to sign in again, shown for the providers in `SIGNED_IN`,
            // compares against the same key and has to change together with this one.
            const isBusy = connectBusy === `login-${entry.provider}`
            return (
              <li key={entry.provider} className="flex items-center gap-3 px-3 py-2.5">
                <div className="min-w-0 flex-1">
                  <p className="leading-4.5 font-medium">{entry.label}</p>
                  <p className="text-xs leading-4 wrap-anywhere text-muted">
                    {runnerMessage(entry.lastError ?? '', t) || localRunnerProviderStateText(entry, t)}
                  </p>
                </div>
                <Button
                  variant="secondary"
                  size="sm"
                  disabled={isBusy}
                  aria-label={phrase(t('desktop.localRunners.share.connect'), ' ', entry.label)}
                  onClick={() => props.onConnect(entry.provider)}
                >
                  {isBusy && <Spinner />}
                  {t('desktop.localRunners.share.connect')}
                </Button>
              </li>
            )
          })}
        </ul>
      )}
      {groups.length === 0 &&
        (props.catalogLoading ? (
          <RunnerEmptyState
            label={
              <>
                <Spinner /> {t('desktop.localRunners.share.loading')}
              </>
            }
          />
        ) : (
          <RunnerEmptyState label={<strong className="text-ink">{t('desktop.localRunners.share.empty')}</strong>}>
            <p className="max-w-80 text-xs leading-4 text-muted">{t('desktop.localRunners.share.emptyHint')}</p>
          </RunnerEmptyState>
        ))}
      {groups.length > 0 && (
        <>
          <div className="flex flex-wrap gap-1.5">
            <Button
              variant="secondary"
              size="sm"
              disabled={disabled || sharedCount === ready.length}
              onClick={() => onChange(dedupeSharedModels(ready.map(plain)))}
            >
              {t('desktop.localRunners.share.shareAll')}
            </Button>
            <Button variant="ghost" size="sm" disabled={disabled || sharedCount === 0} onClick={() => onChange([])}>
              {t('desktop.localRunners.share.removeAll')}
            </Button>
          </div>
          <LocalRunnerEntrySwitcher
            activeId={activeId}
            onActiveChange={setActiveId}
            entries={groups.map(({ provider, label, models }) => ({
              id: provider,
              title: label,
              subtitle: t('desktop.localRunners.share.sharedCount', {
                count: sharedReadyModelCount([{ models }], sharedModels),
                total: models.length,
              }),
              badge: String(models.length),
              activeBadge: t('desktop.localRunners.share.readyCount', { count: models.length }),
              accent: runnerProviderAccent(provider),
              content: (
                <>
                  {SIGNED_IN.includes(provider) && (
                    <Button
                      variant="ghost"
                      size="sm"
                      className="justify-self-start"
                      disabled={connectBusy === `login-${provider}`}
                      onClick={() => props.onConnect(provider)}
                    >
                      {connectBusy === `login-${provider}` && <Spinner />}
                      {t('desktop.localRunners.share.signInAgain')}
                    </Button>
                  )}
                  {models.map((model) => (
                    <ModelToggle
                      key={model.value}
                      model={model}
                      isShared={sharedKeys.has(keyOfModel(model))}
                      disabled={disabled}
                      onPress={() => toggle(model)}
                    />
                  ))}
                </>
              ),
            }))}
          />
        </>
      )}
    </div>
  )
}
