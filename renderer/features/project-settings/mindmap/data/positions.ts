import { useRef, useState } from 'react'
import { listScopeViews, type ScopeView } from '../../../../api/scopes.ts'
import { useNotifications } from '../../../../contexts/notifications.tsx'
import { safeErrorMessage } from '../../../../core/errors.ts'
import { useText } from '../../../../core/i18n.ts'
import { useProjectData, useScopeOperations } from '../../../projects/public.ts'
import type { Point, Positions } from '../model/layout.ts'
import { readMindmapPositions, withMindmapPositions } from '../model/settings.ts'

/** A place that could not be saved says so by itself. */
export const noMoveError = () => {}

interface Unsaved {
  /** Which reset puts everything back to where it stands by itself, before the moves made since. */
  reset: string | null
  moves: Positions
}
const NOTHING: Unsaved = { reset: null, moves: new Map() }

const applied = (positions: Positions, { reset, moves }: Unsaved): Positions =>
  new Map([...(reset ? [] : positions), ...moves])

/**
 * Where people have put the cards of a view. Several may arrange it at once, and the cloud keeps one text for all: so one
 * save at a time reads it again and puts in only what was moved here.
 */
export function usePositions(view: ScopeView) {
  const t = useText()
  const { addNotification } = useNotifications()
  const { orgSlug, wsSlug, projectId } = useProjectData()
  const { updateView } = useScopeOperations()
  const [unsaved, setUnsaved] = useState(NOTHING)
  const newest = useRef(NOTHING)
  const running = useRef<Promise<void>>(undefined)
  const write = (next: Unsaved) => {
    newest.current = next
    setUnsaved(next)
  }

  const saveOnce = async () => {
    const sent = newest.current
    const views = await listScopeViews(orgSlug, wsSlug, projectId, view.scopeId)
    const fresh = views.find(({ id }) => id === view.id) ?? view
    const settings = withMindmapPositions(fresh.settings, applied(readMindmapPositions(fresh.settings), sent))
    await updateView?.(fresh, { settings })
    const { reset, moves } = newest.current
    // What was moved meanwhile waits for the next save.
    const left = [...moves].filter(([id, point]) => sent.moves.get(id) !== point)
    write({ reset: reset === sent.reset ? null : reset, moves: new Map(left) })
  }
  const drain = async () => {
    while (newest.current.reset || newest.current.moves.size) await saveOnce()
  }
  const save = (): Promise<void> => {
    running.current ??= drain()
      .catch((failure: unknown) => {
        // The next move takes them along.
        addNotification({ type: 'error', message: safeErrorMessage(failure, t('mindmap.positionsError')) })
        throw failure
      })
      .finally(() => (running.current = undefined))
    return running.current
  }
  return {
    positions: applied(readMindmapPositions(view.settings), unsaved),
    /** Absent for those who may not arrange the board. */
    ...(updateView && {
      move(moves: ReadonlyMap<string, Point>) {
        const rounded = [...moves].map(([id, { x, y }]) => [id, { x: Math.round(x), y: Math.round(y) }] as const)
        write({ ...newest.current, moves: new Map([...newest.current.moves, ...rounded]) })
        return save()
      },
      reset() {
        write({ reset: crypto.randomUUID(), moves: new Map() })
        return save()
      },
    }),
  }
}
