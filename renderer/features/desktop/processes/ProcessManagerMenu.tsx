/*
 * Puts a button with a count of running commands in the top bar and opens the popover from it. The
 * draft command, the error and the selection live here and not in the popover, so they outlast its
 * closing. Running, stopping and restarting all pass through one guard, which blocks repeats and
 * turns failures into the error text.
 */
import { SquareTerminal } from 'lucide-react'
import { useRef, useState } from 'react'
import { useText } from '../../../core/i18n.ts'
import { IconButton } from '../../../ui/IconButton.tsx'
import { ProcessPopover } from './ProcessPopover.tsx'
import { useFolder } from './useFolder.ts'
import { useLocalProcesses, type LocalProcesses } from './useLocalProcesses.ts'

/** What the main process says where it has no folder to run anything in. */
const NO_FOLDER = 'No linked repository is available to run commands in.'

function Menu({ processes }: { processes: LocalProcesses }) {
  const t = useText()
  const button = useRef<HTMLButtonElement>(null)
  const [isOpen, setOpen] = useState(false)
  const [command, setCommand] = useState('')
  const [error, setError] = useState<string | null>(null)
  const [selectedId, setSelectedId] = useState<string | null>(null)
  // A ref and not state, because a second press can come before the next render and would then
  // read an old value. Stop and restart share the process id as their key, so they exclude each
  // other for one process but not across processes.
  const underWay = useRef(new Set<string>())
  const { runningCount } = processes
  const place = useFolder(isOpen)

  /** A second press on the same thing must not run a command twice. */
  const attempt = async (thing: string, task: () => Promise<unknown>) => {
    if (underWay.current.has(thing)) return
    underWay.current.add(thing)
    setError(null)
    try {
      await task()
    } catch (failure) {
      const message = failure instanceof Error ? failure.message : String(failure)
      // The match is on the exact wording from the main process; any other message is shown as it
      // came.
      setError(message === NO_FOLDER ? t('processes.noFolder') : message)
    }
    // Reached after a failure too, since the catch doesn't rethrow; otherwise that action would
    // stay blocked.
    underWay.current.delete(thing)
  }
  const run = async () => {
    const wanted = command.trim()
    if (!wanted || !place.isKnown) return
    // Without any linked folder the id is undefined and the command goes out without one.
    const started = await processes.run(wanted, place.folder?.id)
    // What was typed meanwhile is the next command.
    setCommand((typed) => (typed.trim() === wanted ? '' : typed))
    setSelectedId(started.id)
  }
  // The new id may not be in the list yet; until it is, the popover shows the newest process.
  const restart = async (id: string) => setSelectedId((await processes.restart(id)).id)
  return (
    <span className="relative inline-flex" data-no-window-drag>
      <IconButton
        ref={button}
        icon={<SquareTerminal />}
        label={t('processes.label', { n: runningCount })}
        tooltip={t('processes.title')}
        tooltipPosition="bottom"
        aria-haspopup="dialog"
        aria-expanded={isOpen}
        onClick={() => setOpen(!isOpen)}
      />
      {runningCount > 0 && (
        <span
          aria-hidden
          className="pointer-events-none absolute -top-0.5 -right-0.5 min-w-4 rounded-full bg-accent-fill px-1 text-center text-2xs leading-4 font-medium text-white tabular-nums"
        >
          {runningCount}
        </span>
      )}
      {isOpen && (
        <ProcessPopover
          processes={processes}
          place={place}
          triggerRef={button}
          command={command}
          onCommandChange={setCommand}
          error={error}
          selectedId={selectedId}
          onSelect={setSelectedId}
          onRun={() => void attempt('', run)}
          onStop={(id) => void attempt(id, () => processes.stop(id))}
          onRestart={(id) => void attempt(id, () => restart(id))}
          onClose={() => setOpen(false)}
        />
      )}
    </span>
  )
}

/** The commands of this computer, from the top bar. */
export default function ProcessManagerMenu() {
  // Null away from the desktop, so nothing is drawn and the menu's own hooks never start.
  const processes = useLocalProcesses()
  return processes && <Menu processes={processes} />
}
