/*
 * Holds the state of an import and the two jobs that change it. A scan fetches a preview and picks
 * all that may be taken; applying appends the new rules in one go and then creates and assigns the
 * picked skills one by one. Choosing another source or repository voids the preview and any scan
 * under way, by way of the awaited token. Both jobs start through begin, which clears the old
 * messages.
 */
import { useQuery } from '@tanstack/react-query'
import { useRef, useState } from 'react'
import {
  getGithubStatus,
  listGithubRepositories,
  previewGithubInstructionImport,
  type InstructionImportPreview,
} from '../../../api/github.ts'
import { usePermissions } from '../../../contexts/permissions.ts'
import { safeErrorMessage } from '../../../core/errors.ts'
import { useText } from '../../../core/i18n.ts'
import type { AgentSkills, Rules, SkillsOfAgent } from '../instructions/agent-instructions.ts'
import { createSkillOnce } from '../skills/skill-once.ts'
import { keyOfItem, newRules, pickedAtFirst, type InstructionImportItem } from './import-items.ts'

export interface ImportProps {
  orgSlug: string
  wsSlug: string
  rules: Rules
  skills: AgentSkills
  skillsOfAgent: SkillsOfAgent
}

/**
 * The limit sent with the listing. The search in the field goes over what came back, so a
 * repository beyond it is not offered there.
 */
const OFFERED = 50

/** The repositories that the workspace's own connection reaches, asked for once. */
function useConnection(orgSlug: string, wsSlug: string) {
  const t = useText()
  // Never stale while in use, but dropped from the cache once the tab closes, so opening it again
  // asks anew.
  const { data, error, isPending } = useQuery({
    queryKey: ['instruction-import', orgSlug, wsSlug],
    async queryFn() {
      const { workspaceConnected: isConnected } = await getGithubStatus(orgSlug, wsSlug)
      // Without a connection the listing is not asked for, and an empty one stands in.
      const found = isConnected ? await listGithubRepositories(orgSlug, wsSlug, { limit: OFFERED }) : { data: [] }
      return { isConnected, repositories: found.data }
    },
    gcTime: 0,
    staleTime: Infinity,
  })
  return {
    isAsking: isPending,
    isConnected: data?.isConnected ?? false,
    repositories: data?.repositories ?? [],
    error: error ? safeErrorMessage(error, t('agent.instructions.import.githubLoadError')) : '',
  }
}

/** Reads the rules and skills of a repository, and has the agent take on those that were picked. */
export function useInstructionImport({ orgSlug, wsSlug, rules, skills, skillsOfAgent }: ImportProps) {
  const t = useText()
  const mayCreate = usePermissions().can('skill.create')
  const connection = useConnection(orgSlug, wsSlug)
  // Null means that nobody has chosen yet, so the default below can still follow the connection.
  const [chosenSource, setSource] = useState<'workspace' | 'public' | null>(null)
  const [chosenRepository, setRepository] = useState<string | null>(null)
  const [url, setUrl] = useState('')
  const [preview, setPreview] = useState<InstructionImportPreview | null>(null)
  const [picked, setPicked] = useState<ReadonlySet<string>>(new Set())
  const [running, setRunning] = useState<'scan' | 'apply' | null>(null)
  const [error, setError] = useState('')
  const [success, setSuccess] = useState('')
  /** The repository whose preview is on its way. */
  const awaited = useRef<symbol>(null)

  // While the answer is awaited the workspace counts as reachable. If it then turns out not to be
  // connected, the source moves to public by itself, unless one was chosen.
  const isReachable = connection.isAsking || connection.isConnected
  const source = chosenSource ?? (isReachable ? 'workspace' : 'public')
  const repository = chosenRepository ?? connection.repositories[0]?.fullName ?? ''
  const address = url.trim()
  const begin = (work: typeof running) => {
    setRunning(work)
    setError('')
    setSuccess('')
  }
  /** Another repository is meant from now on. */
  const turnAway = () => {
    awaited.current = null
    setPreview(null)
    // An import goes on writing after the person looks elsewhere, so its mark stays. The mark of a
    // scan has to be cleared here, because a scan that is no longer awaited returns before it
    // would do so itself.
    begin(running === 'apply' ? running : null)
  }
  const scan = async () => {
    // A fresh symbol for each run, so that two scans of the same repository can still be told
    // apart.
    const mine = Symbol('scan')
    awaited.current = mine
    begin('scan')
    const order = source === 'public' ? { mode: source, url: address } : { mode: source, repository }
    try {
      const found = await previewGithubInstructionImport(orgSlug, wsSlug, order)
      // If a scan of one repository is followed by one of another, awaited holds the second symbol
      // when the first answer comes, and that answer is dropped.
      if (awaited.current !== mine) return
      setPreview(found)
      setPicked(pickedAtFirst(found.items, skills.library, mayCreate))
    } catch (failure) {
      if (awaited.current !== mine) return
      setPreview(null)
      setError(safeErrorMessage(failure, t('agent.instructions.import.previewError')))
    }
    setRunning(null)
  }

  /** One after another. Each that arrives stays, whatever happens to the next. */
  const takeSkills = async (items: readonly InstructionImportItem[], count: () => void) => {
    // Grows as skills are created, so two items with the same slug lead to one creation.
    const known = new Map(skills.library.map((skill) => [skill.slug, skill]))
    // A copy, since the ids assigned during this run are added to it.
    const held = new Set(skills.assigned)
    for (const item of items.filter(({ kind }) => kind === 'skill')) {
      const { slug, name, description = '', content } = item
      if (!slug || !(known.has(slug) || mayCreate)) continue
      const skill =
        known.get(slug) ??
        (await createSkillOnce(orgSlug, wsSlug, { name, slug, description, prompt: content, category: 'imported' }))
      // Done before the assignment, so that a skill just created is in the library even if
      // assigning it fails.
      if (!known.has(slug)) skillsOfAgent.add(skill)
      known.set(slug, skill)
      // What the agent already has is passed over and does not count as arrived.
      if (held.has(skill.id)) continue
      await skillsOfAgent.assign(skill.id)
      held.add(skill.id)
      count()
    }
  }
  const apply = async () => {
    if (!preview || !rules.mayEdit) return
    begin('apply')
    // Fixed at the click: picks changed while the import runs do not alter it.
    const items = preview.items.filter((item) => picked.has(keyOfItem(item)))
    const added = newRules(items, rules.rules)
    const arrived = { rules: 0, skills: 0 }
    const failures: string[] = []
    // All new rules go in one call, so they count together or not at all. A failure is noted
    // instead of thrown, and the skills still get their turn.
    if (added.length)
      await rules.append(added).then(
        () => (arrived.rules = added.length),
        (failure: unknown) => failures.push(safeErrorMessage(failure, t('api.agents.updateError'))),
      )
    try {
      // The first skill that fails ends the loop; those before it stay and are counted.
      await takeSkills(items, () => arrived.skills++)
    } catch (failure) {
      failures.push(safeErrorMessage(failure, t('agent.instructions.import.applyError')))
      // An answer may have been lost: the next attempt has to know what is there.
      await skillsOfAgent.reload()
    }
    // The same message from rules and skills is shown once.
    setError([...new Set(failures)].join(' '))
    // Both messages can stand together: with two rules in and the first skill failing, the error
    // shows beside a success of 2 rules and 0 skills. It also shows when nothing failed and
    // nothing was new.
    if (!failures.length || arrived.rules || arrived.skills) setSuccess(t('agent.instructions.import.success', arrived))
    setRunning(null)
  }

  return {
    connection,
    source,
    chooseSource(next: 'workspace' | 'public') {
      setSource(next)
      turnAway()
    },
    repository,
    chooseRepository(next: string) {
      setRepository(next)
      turnAway()
    },
    url,
    typeUrl(next: string) {
      setUrl(next)
      turnAway()
    },
    canScan: running === null && !(source === 'public' ? !address : !repository),
    scan,
    preview,
    picked,
    // Builds a new set each time, since React would not draw again for the same one changed in
    // place.
    toggle(item: InstructionImportItem) {
      const key = keyOfItem(item)
      setPicked(new Set(picked.has(key) ? [...picked].filter((other) => other !== key) : [...picked, key]))
    },
    // A single pick is enough to make this clear them all. From none it picks what a scan would,
    // leaving out skills the person may not create.
    toggleAll: () =>
      setPicked(picked.size || !preview ? new Set() : pickedAtFirst(preview.items, skills.library, mayCreate)),
    apply,
    running,
    mayCreate,
    error,
    success,
  }
}
export type InstructionImport = ReturnType<typeof useInstructionImport>
