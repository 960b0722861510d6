import type { ProjectMember } from '../../../api/projects.ts'
import { useText } from '../../../core/i18n.ts'
import { displayName } from '../../../ui/people/assignees.ts'
import { useProjectData } from '../../projects/public.ts'

/** What to ask before somebody is taken out of the project: their cards stay with them. */
export function useRemovalQuestion() {
  const t = useText()
  const { cards } = useProjectData()
  return (member: Pick<ProjectMember, 'userId' | 'name' | 'email'>) => {
    const name = displayName(member)
    const count = cards.filter(({ assignees }) => assignees.some(({ userId }) => userId === member.userId)).length
    const question = t('projectModals.removeFromProjectConfirm', { name })
    return count ? `${question} ${t('projectModals.cardsOfMember', { count })}` : question
  }
}
