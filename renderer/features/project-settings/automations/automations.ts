/*
 * Reads a project's automation rules and, with the right to edit, adds ways to create, switch and
 * delete them. The query and the live list share one key, and list.change runs only after the
 * cloud call has gone through, so a change is not shown ahead of its result. Failures of toggle
 * and remove end in the shared failure line, while create rejects so that its form can show the
 * reason.
 */
import { useQuery } from '@tanstack/react-query'
import {
  createProjectAutomation,
  deleteProjectAutomation,
  listProjectAutomations,
  updateProjectAutomation,
  type ProjectAutomation,
} from '../../../api/project-settings.ts'
import { useProjectAbilities } from '../../../contexts/project-abilities.ts'
import { safeErrorMessage, UserFacingError } from '../../../core/errors.ts'
import { useText } from '../../../core/i18n.ts'
import { useLiveList } from '../../../core/live-list.ts'
import type { TextKey } from '../../../core/texts.ts'
import { useErrorLine } from '../../../ui/behaviour/useErrorLine.ts'
import { useBusyIds } from '../../../ui/behaviour/useBusyIds.ts'
import { changeOnce, newestIn, removeOnce } from '../../../ui/forms/change-once.ts'
import { makeOnce } from '../../../ui/forms/made-once.ts'
import { useProjectData } from '../../projects/public.ts'
import type { ruleOf } from './draft.ts'

type Rules = readonly ProjectAutomation[]

/**
 * Replaces the rule with the same id in its place, or appends it. [a, b] with a newer b stays two
 * long; with c it becomes [a, b, c]. Without the look-up, a rule the list already holds would
 * appear twice.
 */
const put = (rule: ProjectAutomation) => (rules: Rules) =>
  rules.some(({ id }) => id === rule.id)
    ? rules.map((known) => (known.id === rule.id ? rule : known))
    : [...rules, rule]

/** The rules that the cloud applies to the project's cards. */
export function useAutomations() {
  const t = useText()
  const { orgSlug, wsSlug, projectId } = useProjectData()
  const { editProject } = useProjectAbilities()
  // Spread into the query key and the calls alike, so the order of the three must match the
  // parameters of the API functions.
  const at = [orgSlug, wsSlug, projectId] as const
  const queryKey = ['project-automations', ...at]
  const { data, error, refetch } = useQuery({
    queryKey,
    queryFn: (): Promise<Rules> => listProjectAutomations(...at),
    refetchOnMount: 'always',
  })
  const list = useLiveList<Rules>(queryKey)
  const read = newestIn(list, () => listProjectAutomations(...at))
  const busy = useBusyIds()
  const { message: failure, show: setFailure } = useErrorLine()
  // Clears the last failure, then turns a rejection into a line of text. Its promise therefore
  // resolves even when the work failed, which is why callers can ignore it.
  const saying = async (fallback: TextKey, work: () => Promise<unknown>) => {
    setFailure('')
    await work().catch((reason: unknown) => setFailure(safeErrorMessage(reason, t(fallback))))
  }
  return {
    rules: data,
    loadError: error && safeErrorMessage(error, t('api.automations.fetchError')),
    reload: refetch,
    failure,
    isBusy: busy.isBusy,
    ...(editProject && {
      /** Rejects with the reason. */
      async create(rule: NonNullable<ReturnType<typeof ruleOf>>) {
        try {
          // The key contains the whole rule, so a changed form counts as a different request. A
          // rule in the list is recognised by its name alone.
          const made = await makeOnce(['automation', ...at, rule], () => createProjectAutomation(...at, rule), {
            list: () => listProjectAutomations(...at),
            isIt: ({ name }) => name === rule.name,
          })
          list.change(put(made))
        } catch (reason) {
          // The form gets a readable message, and the original error stays attached as the cause.
          throw new UserFacingError(safeErrorMessage(reason, t('api.automations.createError')), { cause: reason })
        }
      },
      // Sends the opposite of the state in the rule it was given, and marks that id as busy until
      // the work ends.
      toggle: ({ id, enabled }: ProjectAutomation) =>
        busy.during(id, () =>
          saying('api.automations.updateError', () =>
            changeOnce(async () => list.change(put(await updateProjectAutomation(...at, id, { enabled: !enabled }))), {
              read,
              // For a rule that was enabled, the change counts as done once the list has it
              // disabled. A rule missing from the list does not count.
              isDone: (rules) => rules.some((rule) => rule.id === id && rule.enabled !== enabled),
            }),
          ),
        ),
      remove: ({ id }: ProjectAutomation) =>
        saying('api.automations.deleteError', async () => {
          await removeOnce(id, () => deleteProjectAutomation(...at, id), read)
          // Reached only if removeOnce did not reject, so a failed deletion leaves the row in
          // place.
          list.change((rules) => rules.filter((rule) => rule.id !== id))
        }),
    }),
  }
}
