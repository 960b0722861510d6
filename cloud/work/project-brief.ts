/*
 * Keeps a brief of a project as a tagged document and reports how much is known of the project.
 * refreshBrief marks the project, hands the writing to cloud.play and answers without waiting for
 * it; that work later sets briefUpdatedAt, writes the document and takes the mark away. briefOf
 * reads the mark and the date for its status and counts its signals afresh at each call. The mark
 * belongs to the row object itself, so both have to be given the same one.
 */
import type { ProjectContextBrief } from '../../renderer/api/projects.ts'
import { attentions, comments } from '../projects/card-talk.ts'
import { cardsOf } from '../projects/cards.ts'
import type { Cloud } from '../server/cloud.ts'
import { addDocument, documents, toDocument } from '../documents/documents.ts'
import { now } from '../server/input.ts'
import { mediaAssets } from '../documents/media.ts'
import { missions } from '../agents/missions.ts'
import { pipelineRuns } from '../pipelines/pipeline-runs.ts'
import type { ProjectRow } from '../projects/projects.ts'
import { tellCockpit } from '../server/rooms.ts'

/** Projects whose brief is being written anew. */
const refreshing = new WeakSet<ProjectRow>()

/**
 * Only this tag tells the brief from other documents of the project. If the document loses it or
 * is archived, the next writeBrief adds a new one.
 */
const TAG = 'project-context-brief'

const writtenOf = (cloud: Cloud, { id }: ProjectRow) =>
  documents(cloud).find((row) => row.projectId === id && row.tags.includes(TAG) && !row.archivedAt)

/** Writes down what is known of a project, over what was written before. */
export function writeBrief(cloud: Cloud, project: ProjectRow, ownerId: string) {
  const content = [
    `# ${project.name}`,
    project.description ?? '',
    ...project.knowledge.map(({ insight }) => `- ${insight}`),
  ].join('\n\n')
  const before = writtenOf(cloud, project)
  // An existing brief is changed in place under its id, with its revision raised by one; ownerId
  // counts only when a new document is added.
  if (before) {
    const contentRevision = before.contentRevision + 1
    documents(cloud).change(before.id, { content, contentRevision, contentFormat: 'markdown', updatedAt: now() })
    tellCockpit(cloud, project.workspaceId, 'document', before.id)
  } else
    addDocument(cloud, {
      workspaceId: project.workspaceId,
      ownerId,
      projectId: project.id,
      content,
      contextType: 'project',
      contextId: project.id,
      title: 'Project README',
      docType: 'brief',
      tags: [TAG],
    })
}

/** What agents read of a project before they work on it. */
export function briefOf(cloud: Cloud, project: ProjectRow, userId: string): ProjectContextBrief {
  const written = writtenOf(cloud, project)
  const cards = cardsOf(cloud, project.id)
  // Comments and attentions point to a card and not to a project, so they are counted through the
  // ids of its cards.
  const ids = new Set(cards.map(({ id }) => id))
  // Without a date the document and digest are null and the topic and reference counts 0, even if
  // writeBrief has already made a document. The signal counts are given all the same.
  const isMissing = !project.briefUpdatedAt
  const inProject = (rows: { projectId?: string | null }[]) =>
    rows.filter(({ projectId }) => projectId === project.id).length
  // A running refresh goes before the date, so a first one reads 'refreshing' and not 'missing'.
  // Quality looks at cards alone: 0 is 'empty', 1 to 5 'sparse', 6 or more 'useful'.
  return {
    status: refreshing.has(project) ? 'refreshing' : isMissing ? 'missing' : 'fresh',
    quality: cards.length > 5 ? 'useful' : cards.length ? 'sparse' : 'empty',
    lastSyncedAt: project.briefUpdatedAt,
    signalCounts: {
      cards: cards.length,
      documents: inProject(documents(cloud).all()),
      comments: comments(cloud).filter(({ taskId }) => ids.has(taskId)).length,
      checklistItems: cards.reduce((sum, { checklist }) => sum + checklist.length, 0),
      attentions: attentions(cloud).filter(({ cardId }) => ids.has(cardId)).length,
      missionRuns: missions(cloud).filter((mission) => mission.project?.id === project.id).length,
      pipelineRuns: inProject(pipelineRuns(cloud).all()),
      mediaAssets: inProject(mediaAssets(cloud).all()),
    },
    topicCount: isMissing ? 0 : project.knowledge.length,
    referenceCount: isMissing ? 0 : cards.length,
    document: written && !isMissing ? toDocument(cloud, written, userId) : null,
    digest: isMissing ? null : project.knowledge.map(({ insight }) => `- ${insight}`).join('\n'),
  }
}

export function refreshBrief(cloud: Cloud, project: ProjectRow, userId: string) {
  refreshing.add(project)
  // The pause comes before any change, so the answer below still says 'refreshing' and carries
  // what the previous brief held.
  cloud.play(async () => {
    await cloud.pause(2)
    project.briefUpdatedAt = now()
    writeBrief(cloud, project, userId)
    refreshing.delete(project)
  })
  return briefOf(cloud, project, userId)
}
