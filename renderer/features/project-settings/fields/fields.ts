/*
 * Reads a project's custom fields and changes them. The list itself lives in the shared project
 * data, and each read or successful change is written there through customFieldsChanged, so
 * everything that uses the project data sees it. The changes are offered only to those who may
 * edit the project. Toggling and deleting report failures in the shared error line, while creating
 * rejects, so that the form can show the reason and keep its draft.
 */
import { useQuery } from '@tanstack/react-query'
import {
  createProjectCustomField,
  deleteProjectCustomField,
  listProjectCustomFields,
  updateProjectCustomField,
  type CustomField,
} from '../../../api/project-settings.ts'
import { useProjectAbilities } from '../../../contexts/project-abilities.ts'
import { safeErrorMessage, UserFacingError } from '../../../core/errors.ts'
import { useText } from '../../../core/i18n.ts'
import type { TextKey } from '../../../core/texts.ts'
import { useErrorLine } from '../../../ui/behaviour/useErrorLine.ts'
import { useBusyIds } from '../../../ui/behaviour/useBusyIds.ts'
import { changeOnce, removeOnce } from '../../../ui/forms/change-once.ts'
import { makeOnce } from '../../../ui/forms/made-once.ts'
import { useProjectData, useProjectOperations } from '../../projects/public.ts'

export type FieldDraft = Pick<CustomField, 'name' | 'type' | 'required'> & { options?: string[] }

/**
 * Replaces the field with the same id in its place, or appends it if it is new. Applying the same
 * result twice therefore makes no duplicate.
 */
const put = (field: CustomField) => (fields: readonly CustomField[]) =>
  fields.some(({ id }) => id === field.id)
    ? fields.map((known) => (known.id === field.id ? field : known))
    : [...fields, field]

/** The project's own fields, read anew when their panel opens. Each change touches its own field alone. */
export function useCustomFields() {
  const t = useText()
  const { orgSlug, wsSlug, projectId, customFields } = useProjectData()
  const { customFieldsChanged } = useProjectOperations()
  const { editProject } = useProjectAbilities()
  const busy = useBusyIds()
  const { message: error, show: setError } = useErrorLine()
  const at = [orgSlug, wsSlug, projectId] as const

  // Clears the last error, runs the work and turns a failure into a message. The returned promise
  // resolves even then, so callers can't tell success from it.
  const saying = async (fallback: TextKey, work: () => Promise<unknown>) => {
    setError('')
    try {
      await work()
    } catch (failure) {
      setError(safeErrorMessage(failure, t(fallback)))
    }
  }
  // Besides returning the newest list, this replaces the one in the project data. Retries that
  // check the server's state through it refresh what is on screen as well.
  const read = async () => {
    const newest = await listProjectCustomFields(...at)
    customFieldsChanged(() => newest)
    return newest
  }
  const { error: loadError, refetch } = useQuery({
    queryKey: ['custom-fields-now', ...at],
    // The query result is just a count. The fields go to the project data inside read, which saves
    // keeping a second copy that could drift from it.
    queryFn: async () => (await read()).length,
    refetchOnMount: 'always',
  })

  return {
    fields: customFields,
    error,
    loadError: loadError && safeErrorMessage(loadError, t('common.loadingError')),
    isBusy: busy.isBusy,
    load: refetch,
    ...(editProject && {
      /** Rejects with the reason. */
      async create(draft: FieldDraft) {
        try {
          // The draft is part of the key, so a changed draft is a new request. An existing field
          // is recognised by name and type, as its id isn't known yet.
          const field = await makeOnce(['custom-field', ...at, draft], () => createProjectCustomField(...at, draft), {
            list: () => listProjectCustomFields(...at),
            isIt: ({ name, type }) => name === draft.name && type === draft.type,
          })
          customFieldsChanged(put(field))
        } catch (failure) {
          throw new UserFacingError(safeErrorMessage(failure, t('api.customFields.createError')), { cause: failure })
        }
      },
      // Works from the value the row showed: a field with required false is sent true, and isDone
      // holds once the list has that id with a value other than false. The id stays busy
      // meanwhile.
      toggleRequired: ({ id, required }: CustomField) =>
        busy.during(id, () =>
          saying('api.customFields.updateError', () =>
            changeOnce(
              async () => customFieldsChanged(put(await updateProjectCustomField(...at, id, { required: !required }))),
              { read, isDone: (all) => all.some((one) => one.id === id && one.required !== required) },
            ),
          ),
        ),
      remove: ({ id }: CustomField) =>
        saying('api.customFields.deleteError', async () => {
          // The field leaves the shown list only after the removal went through. The filter
          // changes nothing if read has already brought a list without it.
          await removeOnce(id, () => deleteProjectCustomField(...at, id), read)
          customFieldsChanged((fields) => fields.filter((field) => field.id !== id))
        }),
    }),
  }
}
