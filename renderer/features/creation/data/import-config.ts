/*
 * Saves the instructions, skills and memories found among the given items through the workspace's
 * API, one kind after the other. Instructions become documents, if possible in a folder of their
 * own; skills become workspace skills; memories go to the project's knowledge in one call. All
 * three stages write to the same counts object, which is the result. A rejected save adds the
 * item's path to the failures and the work goes on.
 */
import type { AgentConfigItemContent } from '../../../../shared/bridge/repos.ts'
import { createDocumentFolder } from '../../../api/document-folders.ts'
import { createDocument, getDocumentExplorer } from '../../../api/documents.ts'
import { saveProjectKnowledge } from '../../../api/projects.ts'
import { createSkill, listSkills } from '../../../api/skills.ts'
import { warnOnFailureReturnEmpty, warnOnFailureReturnNull } from '../../../core/warnings.ts'
import { makeOnce } from '../../../ui/forms/made-once.ts'
import { importedSkillSlug, stripFrontmatter, toKnowledge } from '../logic/agent-config.ts'

/**
 * A skill that is skipped, because it has no slug or its slug is taken, appears neither in the
 * numbers nor in the failures. The sum can therefore be lower than the number of items passed in.
 */
interface ImportCounts {
  documents: number
  skills: number
  memories: number
  /** The files that could not be brought along. */
  failures: string[]
}

interface Words {
  folderName: string
  /** Tells where an item comes from. */
  importedFrom(item: AgentConfigItemContent): string
}

/** Brings what a folder says to agents into the workspace. One failure keeps nothing else back. */
export async function importAgentConfiguration(
  orgSlug: string,
  wsSlug: string,
  projectId: string,
  items: readonly AgentConfigItemContent[],
  { folderName, importedFrom }: Words,
): Promise<ImportCounts> {
  const counts: ImportCounts = { documents: 0, skills: 0, memories: 0, failures: [] }
  // Takes work that has already begun and turns its outcome into a boolean. Both outcomes are
  // handled here, so awaiting the result does not throw and the loops below reach their next item.
  const count = (what: 'documents' | 'skills', { path }: AgentConfigItemContent, work: Promise<unknown>) =>
    work.then(
      () => {
        counts[what]++
        return true
      },
      () => {
        counts.failures.push(path)
        return false
      },
    )
  const of = (kind: AgentConfigItemContent['kind']) => items.filter((item) => item.kind === kind)
  const context = { contextType: 'project', contextId: projectId } as const

  const instructions = of('instructions')
  if (instructions.length) {
    // The project is new: whatever looks like it was made here.
    const known: [] = []
    const read = () => getDocumentExplorer(orgSlug, wsSlug, 'project', projectId)
    // If the folder can't be made, this is null and the documents are still created, with a null
    // folderId.
    const folder = await makeOnce(
      ['folder for agent instructions', projectId],
      () => createDocumentFolder(orgSlug, wsSlug, { name: folderName, ...context }),
      { known, list: async () => (await read()).folders, isIt: ({ name }) => name === folderName },
    ).catch(warnOnFailureReturnNull('Folder for agent instructions'))
    for (const item of instructions)
      await count(
        'documents',
        item,
        makeOnce(
          ['agent instructions', projectId, item],
          () =>
            createDocument(orgSlug, wsSlug, {
              ...context,
              title: item.path,
              content: item.content,
              contentFormat: 'markdown',
              docType: 'reference',
              tags: ['agent-config', item.tool],
              description: importedFrom(item),
              folderId: folder?.id ?? null,
            }),
          { known, list: async () => (await read()).documents, isIt: ({ title }) => title === item.path },
        ),
      )
  }

  const skills = of('skill')
  if (skills.length) {
    const known = await listSkills(orgSlug, wsSlug).catch(warnOnFailureReturnEmpty('Skills of the workspace'))
    // Grows during the loop. When two items share a slug, the second is skipped once the first was
    // made; if the first failed, its slug is not added and the second gets its try.
    const slugs = new Set(known.map(({ slug }) => slug))
    for (const item of skills) {
      const slug = importedSkillSlug(item)
      // The workspace has its own version: an import never changes it.
      if (!slug || slugs.has(slug)) continue
      // The frontmatter goes before the cut, so it uses up none of the 8000 characters. An empty
      // description is replaced by the words on the item's origin.
      const skill = {
        slug,
        name: item.name.slice(0, 100),
        description: (item.description || importedFrom(item)).slice(0, 500),
        prompt: stripFrontmatter(item.content).slice(0, 8000),
        category: 'imported',
      }
      const making = makeOnce(['skill', orgSlug, wsSlug, skill], () => createSkill(orgSlug, wsSlug, skill), {
        known,
        list: () => listSkills(orgSlug, wsSlug),
        isIt: (one) => one.slug === slug,
      })
      if (await count('skills', item, making)) slugs.add(slug)
    }
  }

  // One call saves them together, so they succeed or fail together: of three memories, either
  // three are counted or three paths are added to the failures.
  const memories = of('memory')
  if (memories.length)
    await saveProjectKnowledge(orgSlug, wsSlug, projectId, memories.map(toKnowledge)).then(
      () => (counts.memories = memories.length),
      () => counts.failures.push(...memories.map(({ path }) => path)),
    )
  return counts
}
