/*
 * Turns a card's subtasks and checklists into prompt lines that tell a runner what to work through
 * and in which order. Subtasks are written recursively, each with its own checklist, and the
 * parent card's checklist comes last. Ids are printed beside the titles, so an item can be
 * referred to exactly.
 */
import type { ChecklistItem, MissionCard, MissionSubtask } from '../../../../shared/missions.ts'

const checklistLine = (item: ChecklistItem) =>
  `- [${item.done ? 'x' : ' '}] ${item.title}${item.id ? ` (checklistItemId: ${item.id})` : ''}`

/**
 * Sorts a copy, so the card's own list keeps its order; a missing checklist gives no lines.
 */
const checklistLines = (checklist: ChecklistItem[] = []) =>
  checklist.toSorted((a, b) => a.order - b.order).map(checklistLine)

/**
 * The number carries the path and the depth only the indent: the first child of subtask 2 is
 * called with `2.1` and depth 1, and prints as `  2.1. Title (…)`.
 */
function formatSubtaskPromptLines(subtask: MissionSubtask, number: string, depth = 0): string[] {
  const indent = '  '.repeat(depth)
  const details = [`subtaskId: ${subtask.id}`, `status: ${subtask.status || 'unknown'}`]
  if (subtask.priority) details.push(`priority: ${subtask.priority}`)
  if (subtask.dueDate) details.push(`due: ${subtask.dueDate}`)
  const lines = [`${indent}${number}. ${subtask.title} (${details.join(', ')})`]

  const description = subtask.description?.trim()
  if (description) lines.push(`${indent}   Description: ${description}`)
  const checklist = checklistLines(subtask.checklist)
  if (checklist.length) lines.push(`${indent}   Checklist:`, ...checklist.map((line) => `${indent}   ${line}`))
  if (subtask.subtasks?.length) {
    lines.push(`${indent}   Nested subtasks:`)
    lines.push(
      ...subtask.subtasks.flatMap((child, i) => formatSubtaskPromptLines(child, `${number}.${i + 1}`, depth + 1)),
    )
  }
  return lines
}

/**
 * Subtasks keep the order in which the card holds them, whereas checklist items are sorted by
 * their `order` field. A missing card is treated like an empty one.
 */
export function buildWorkBreakdownPromptSection(card: MissionCard | null | undefined): string[] {
  const subtasks = card?.subtasks ?? []
  const checklist = checklistLines(card?.checklist)
  // An explicit sentence is returned here, not an empty list.
  if (!subtasks.length && !checklist.length)
    return ['', 'Work breakdown:', 'No subtasks or checklist are attached to this card.']
  return [
    '',
    'Work breakdown execution order:',
    '- Treat the card as a parent task. Do not stop at the parent title/description.',
    '- First handle open subtasks in listed order, nested work before its parent; descriptions and checklists are acceptance criteria.',
    '- Treat status "done" and [x] as satisfied unless the objective reopens them, then handle unchecked parent items.',
    '- Complete only when every relevant open item is addressed; list anything blocked.',
    ...(subtasks.length
      ? ['', 'Subtask tree:', ...subtasks.flatMap((subtask, i) => formatSubtaskPromptLines(subtask, `${i + 1}`))]
      : []),
    ...(checklist.length ? ['', 'Parent acceptance checklist:', ...checklist] : []),
  ]
}
