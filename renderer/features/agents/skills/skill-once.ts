import { createSkill, listSkills, type NewSkill } from '../../../api/skills.ts'
import { makeOnce } from '../../../ui/forms/made-once.ts'

/** The second of two attempts finds what the first has made, if only its answer got lost. */
export const createSkillOnce = (orgSlug: string, wsSlug: string, skill: NewSkill) =>
  makeOnce(['skill', orgSlug, wsSlug, skill], () => createSkill(orgSlug, wsSlug, skill), {
    list: () => listSkills(orgSlug, wsSlug),
    isIt: ({ slug }) => slug === skill.slug,
  })
