import type { Card, CardPatch, ChecklistItem } from '../../../api/cards.ts'
import { sendAgainIfLost } from '../../../ui/forms/change-once.ts'
import { changeBetween, renumberChecklist, sortedChecklist, type ChecklistChange } from '../logic/checklist.ts'

/** Whoever sends a list this soon after another one can't have seen that one. */
const SAME_MOMENT_MS = 2_000
/** How long the news of it may take. */
const HEARD_WITHIN_MS = 5_000

const hasIds = (steps: NonNullable<CardPatch['checklist']>): steps is ChecklistItem[] =>
  steps.every((item) => 'id' in item)

const toText = (items: readonly ChecklistItem[]) => JSON.stringify(renumberChecklist(items))

interface Watch {
  change: ChecklistChange
  end(): void
}
/** By card. Who ticks on is watched for all of it, so that a tick taken back stays so. */
const watches = new Map<string, Watch>()

/**
 * Saves a card. Its steps travel as one list: when somebody else sends theirs at the same moment, the later one drops
 * what the earlier one did. The earlier page hears of that, and does it once more, to the list of the other.
 */
export async function saveWithSteps(
  before: Card | undefined,
  patch: CardPatch,
  send: (patch: CardPatch) => Promise<Card>,
): Promise<Card> {
  // A description names what it began from, and sent again it would no longer.
  const save = (some: CardPatch) => ('baseDescription' in some ? send(some) : sendAgainIfLost(() => send(some)))
  const steps = patch.checklist
  if (!before || !steps || !hasIds(steps)) return save(patch)

  const earlier = watches.get(before.id)
  earlier?.end()
  const now = changeBetween(sortedChecklist(before), steps)
  const change: ChecklistChange = (items) => now(earlier?.change(items) ?? items)
  const listening = new AbortController()
  const watch = {
    change,
    end() {
      listening.abort()
      if (watches.get(before.id) === watch) watches.delete(before.id)
    },
  }
  watches.set(before.id, watch)

  let answer: Card | undefined
  let newest: Card | undefined
  const look = () => {
    if (!answer || !newest || listening.signal.aborted) return
    const later = Date.parse(newest.updatedAt) - Date.parse(answer.updatedAt)
    const wanted = renumberChecklist(change(sortedChecklist(newest)))
    if (later < 0 || later > SAME_MOMENT_MS || toText(wanted) === toText(sortedChecklist(newest))) return
    watch.end()
    // It shows with the news of it. Once is enough: two pages must not argue.
    save({ checklist: wanted }).catch(() => {})
  }
  const hear = ({ detail: { card } }: WindowEventMap['ws:card:updated']) => {
    // News without the steps say nothing of them.
    if (card.id !== before.id || !card.checklist) return
    newest = card
    look()
  }
  window.addEventListener('ws:card:updated', hear, { signal: listening.signal })
  try {
    answer = await save(patch)
  } catch (error) {
    watch.end()
    throw error
  }
  look()
  setTimeout(() => watch.end(), HEARD_WITHIN_MS)
  return answer
}
