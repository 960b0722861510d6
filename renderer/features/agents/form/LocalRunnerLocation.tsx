/*
 * Lets somebody choose between any compatible computer and a specific one, and in the second case
 * shows a select of the hosts. It stores nothing: mode and host come from the parent and go back
 * through two separate callbacks. Offline hosts stay in the list with their description but can't
 * be picked.
 */
import type { LocalRunnerCatalog } from '../../../api/local-runners.ts'
import { useText } from '../../../core/i18n.ts'
import { SelectField } from '../../../ui/select/SelectField.tsx'
import { ChoiceButtons } from '../../../ui/ChoiceButtons.tsx'
import type { LocalRunnerFields } from './form-state.ts'

type TargetMode = LocalRunnerFields['localRunnerTargetMode']

interface Props {
  hosts: LocalRunnerCatalog['hosts']
  targetMode: TargetMode
  /**
   * Null while no computer is chosen. The select works with strings, so null goes in as '' and ''
   * comes back as null.
   */
  hostId: string | null
  disabled: boolean
  /**
   * Reports the mode alone; what becomes of a host chosen earlier is up to the parent.
   */
  onTargetModeChange(mode: TargetMode): void
  onHostChange(hostId: string | null): void
}

/**
 * With six computers the list has no search field, with seven it has one.
 */
const SEARCHED_FROM = 7

/** On any computer that can, or on one. */
export function LocalRunnerLocation({ hosts, targetMode, hostId, disabled, ...actions }: Props) {
  const t = useText()
  const title = t('agent.localRunner.location.title')
  // Every status other than 'offline' is described as online. Both texts get the owner and the
  // number of repositories.
  const describe = ({ status, ownerName, repositoryCount }: Props['hosts'][number]) => {
    const words = { owner: ownerName, count: repositoryCount }
    const isOff = status === 'offline'
    return t(isOff ? 'agent.localRunner.location.machine.offline' : 'agent.localRunner.location.machine.online', words)
  }
  return (
    <section className="grid gap-1.5">
      <span className="text-xs leading-4 font-semibold text-muted">{title}</span>
      <ChoiceButtons
        isWide
        label={title}
        value={targetMode}
        disabled={disabled}
        options={[
          { value: 'any_compatible', label: t('agent.localRunner.location.any') },
          { value: 'specific_host', label: t('agent.localRunner.location.specific') },
        ]}
        onChange={actions.onTargetModeChange}
      />
      {targetMode === 'specific_host' && (
        <SelectField
          ariaLabel={title}
          value={hostId ?? ''}
          disabled={disabled}
          placeholder={t('agent.localRunner.location.machinePlaceholder')}
          searchable={hosts.length >= SEARCHED_FROM}
          searchPlaceholder={t('agent.localRunner.location.machineSearch')}
          emptyMessage={t('agent.localRunner.location.machineEmpty')}
          options={hosts.map((host) => ({
            value: host.id,
            label: host.displayName,
            description: describe(host),
            disabled: host.status === 'offline',
          }))}
          onChange={(id) => actions.onHostChange(id || null)}
        />
      )}
    </section>
  )
}
