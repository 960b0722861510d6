import { useQuery } from '@tanstack/react-query'
import { RefusedError } from '../../../api/errors.ts'
import { listSkills, updateSkill, type Skill, type SkillChanges } from '../../../api/skills.ts'
import { useNotifications } from '../../../contexts/notifications.tsx'
import { isAboutRights, safeErrorMessage } from '../../../core/errors.ts'
import { useText } from '../../../core/i18n.ts'
import { useLiveList } from '../../../core/live-list.ts'
import { newestIn } from '../../../ui/forms/change-once.ts'

type Store = (changes: Partial<SkillChanges>) => Promise<void>

/** Nothing more is saved of them, and nobody has to be told. */
const deletedHere = new Set<string>()

/** The skills of a workspace, in the cloud's order. */
export function useSkillLibrary(orgSlug: string, wsSlug: string) {
  const t = useText()
  const { addNotification } = useNotifications()
  const queryKey = ['skills', orgSlug, wsSlug]
  const { data, error, isPending, isFetching } = useQuery({
    queryKey,
    // No event tells of what others change.
    refetchOnWindowFocus: true,
    async queryFn({ signal, client }) {
      try {
        return await listSkills(orgSlug, wsSlug)
      } catch (failure) {
        const message = safeErrorMessage(failure, t('skills.error.loadFailed'))
        // The page says it by itself, and what is tried again by itself was told.
        const wasTold = client.getQueryState(queryKey)?.status === 'error'
        if (!signal.aborted && !wasTold && !isAboutRights(message)) addNotification({ type: 'error', message })
        throw failure
      }
    },
  })
  const list = useLiveList<Skill[]>(queryKey)
  return {
    skills: data ?? [],
    /** There has been an answer: until then no address is wrong. */
    isKnown: data !== undefined,
    isLoading: isPending,
    isFetching,
    error: error ? safeErrorMessage(error, t('skills.error.loadFailed')) : '',
    retry: list.reload,
    add(skill: Skill) {
      list.change((all) => [...all.filter(({ id }) => id !== skill.id), skill])
      list.refresh()
    },
    /** `write` gets the skill as it is by now. */
    async save(skillId: string, write: (newest: Skill, store: Store) => Promise<void>) {
      if (deletedHere.has(skillId)) return
      // Asks also for a screen that was left.
      const newest = (await newestIn(list, () => listSkills(orgSlug, wsSlug))()).find(({ id }) => id === skillId)
      if (!newest) throw new RefusedError(t('forms.gone'), 404)
      await write(newest, async (changes) => {
        const saved = await updateSkill(orgSlug, wsSlug, skillId, changes)
        list.change((all) => all.map((skill) => (skill.id === skillId ? { ...skill, ...saved } : skill)))
      })
    },
    remove(skillId: string) {
      deletedHere.add(skillId)
      list.change((all) => all.filter(({ id }) => id !== skillId))
      list.refresh()
    },
  }
}

export type SkillLibrary = ReturnType<typeof useSkillLibrary>
