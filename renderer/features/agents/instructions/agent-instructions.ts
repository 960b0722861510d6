/*
 * Holds the state behind the instruction tabs: a cached query for the skills and an autosaved
 * draft for the rules. Skill changes go to the server first and are then written into the cache.
 * Rule changes go into the local draft first and are later merged with what the server holds. Both
 * hooks return plain objects that the tabs share.
 */
import { useQuery, useQueryClient } from '@tanstack/react-query'
import { useState } from 'react'
import type { Agent } from '../../../api/agents.ts'
import {
  assignSkillToAgent,
  listAgentSkills,
  listSkills,
  unassignSkillFromAgent,
  type Skill,
} from '../../../api/skills.ts'
import { usePermissions } from '../../../contexts/permissions.ts'
import { safeErrorMessage } from '../../../core/errors.ts'
import { useText } from '../../../core/i18n.ts'
import { liveList } from '../../../core/live-list.ts'
import { mergeRecord } from '../../../ui/forms/shared-record.ts'
import { useFormAutosave } from '../../../ui/forms/useFormAutosave.ts'
import { agentsKey, type AgentRecord } from '../agent-record.ts'
import { cleanRules, rulesKey, takeRules, type RuleList } from './rules.ts'

export interface AgentSkills {
  library: readonly Skill[]
  assigned: ReadonlySet<string>
}

/**
 * All three parts are needed, since the cached value includes the assignments of one agent.
 */
const skillsKey = (orgSlug: string, wsSlug: string, agentId: string) => ['agent-skills', orgSlug, wsSlug, agentId]

/** Every skill of the workspace, and which of them an agent holds. */
export function useAgentSkills(orgSlug: string, wsSlug: string, agentId: string) {
  const queries = useQueryClient()
  const queryKey = skillsKey(orgSlug, wsSlug, agentId)
  const { data, error, isPending } = useQuery({
    queryKey,
    async queryFn(): Promise<AgentSkills> {
      // Fetched together, and either failure fails the query, so a library never appears without
      // its assignments.
      const [library, held] = await Promise.all([
        listSkills(orgSlug, wsSlug),
        listAgentSkills(orgSlug, wsSlug, agentId),
      ])
      return { library, assigned: new Set(held.map(({ id }) => id)) }
    },
  })
  const list = liveList<AgentSkills>(queries, queryKey)
  // Called only after the server has accepted the change, so there is nothing to roll back.
  const hold = (skillId: string, isHeld: boolean) => {
    list.change(({ library, assigned }) => {
      // The cached set is copied, not altered, because components still hold the old one and
      // notice a change by its identity.
      const now = new Set(assigned)
      if (isHeld) now.add(skillId)
      else now.delete(skillId)
      return { library, assigned: now }
    })
    // The agent's own record names its skills, and the library counts who holds each.
    liveList(queries, agentsKey(orgSlug, wsSlug)).refresh()
    liveList(queries, ['skills', orgSlug, wsSlug]).refresh()
  }
  return {
    skills: data,
    error,
    isLoading: isPending,
    reload: list.reload,
    // If the request rejects, the cache stays untouched and the caller gets the error.
    async assign(skillId: string) {
      await assignSkillToAgent(orgSlug, wsSlug, agentId, skillId)
      hold(skillId, true)
    },
    async unassign(skillId: string) {
      await unassignSkillFromAgent(orgSlug, wsSlug, agentId, skillId)
      hold(skillId, false)
    },
    /** A skill that was just created. */
    add(skill: Skill) {
      // A skill with the same id is replaced and moves to the end. It is not assigned by this;
      // that takes a separate call.
      list.change(({ library, assigned }) => ({
        library: [...library.filter(({ id }) => id !== skill.id), skill],
        assigned,
      }))
      liveList<Skill[]>(queries, ['skills', orgSlug, wsSlug]).refresh()
    },
  }
}
export type SkillsOfAgent = ReturnType<typeof useAgentSkills>

/** The rules of an agent while they are edited. They save themselves, and what is left when the panel closes. */
export function useRules(agent: Agent, { change, read }: Pick<AgentRecord, 'change' | 'read'>) {
  const t = useText()
  const mayEdit = usePermissions().can('workspace.manage_members')
  // The agent's rules are read only on mounting; later ones come in through onServerChange.
  const [list, setList] = useState<RuleList>({ rules: agent.rules ?? [], selected: 0 })
  /** Somebody else may have changed others of them since: theirs stay. */
  const store = async (merge: (theirs: readonly string[]) => readonly string[]) => {
    await read()
    // The merge works on the record's rules, not on the draft, and its result is cleaned, so blank
    // rules stay local.
    await change(({ rules }) => ({ rules: cleanRules(merge(rules ?? [])) }))
  }
  // Both keys ignore blanks: 'a' with a new empty rule equals 'a' alone, so nothing is saved until
  // something is written.
  const { state, error, retry } = useFormAutosave({
    draftKey: rulesKey(list.rules),
    serverKey: rulesKey(agent.rules ?? []),
    canSave: mayEdit,
    save: (_isSure, own) =>
      store((theirs) => mergeRecord<Pick<RuleList, 'rules'>>({ rules: list.rules }, own, { rules: theirs }).rules),
    // The index is fitted to the new list: with 2 selected and two rules arriving, it becomes 1.
    onServerChange: () => setList((before) => takeRules(before, agent.rules ?? [])),
    keep: { name: `agent-rules:${agent.id}`, draft: list, isMerged: true, restore: setList },
  })
  // The update function takes a step from list to list, so addRule and its like can be passed
  // directly.
  return {
    ...list,
    mayEdit,
    update: setList,
    state,
    error: safeErrorMessage(error, t('api.agents.updateError')),
    retry,
    /** Rules from elsewhere are stored at once: whoever brings them waits for it. */
    async append(added: readonly string[]) {
      // Drops unwritten rules and selects the first added one: 'a', '' plus 'b', 'c' becomes 'a',
      // 'b', 'c' with index 1.
      const before = list.rules.filter((rule) => rule !== '')
      setList({ rules: [...before, ...added], selected: before.length })
      // Rules that the server already has are not added again. They are compared trimmed, as they
      // are stored.
      await store((theirs) => [...theirs, ...added.filter((rule) => !theirs.includes(rule.trim()))])
    },
  }
}
export type Rules = ReturnType<typeof useRules>
