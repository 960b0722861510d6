/*
 * Draws the popover in which commands are typed, run, stopped and read. It keeps no data of its
 * own: the list, the folder choice, the draft and the selection come from the menu, and each
 * action goes back there through a callback. From the list it derives the display order and the
 * process whose output is shown below the rows. It is mounted only while open, so its effects run
 * afresh at each opening.
 */
import { Play } from 'lucide-react'
import { useEffect, useRef, type FormEvent, type RefObject } from 'react'
import { createPortal } from 'react-dom'
import type { ProcessSnapshot } from '../../../../shared/bridge/processes.ts'
import { useText } from '../../../core/i18n.ts'
import { useAnchored, useOutsidePress } from '../../../ui/behaviour/anchored.ts'
import { Button } from '../../../ui/Button.tsx'
import { useEscapeToClose } from '../../../ui/behaviour/escape.ts'
import { keepEventsInside, LAYERS, PORTAL } from '../../../ui/behaviour/layers.ts'
import { ProcessDot, ProcessListRow } from './ProcessListRow.tsx'
import type { useFolder } from './useFolder.ts'
import type { LocalProcesses } from './useLocalProcesses.ts'

const WIDTH = 440
const MARGIN = 12

/** Below the button, their right edges in line. */
function place(button: DOMRect) {
  // In a window 1200 wide with the button's right edge at 1100, the width is 440 and the left edge
  // 660. In one 400 wide the width shrinks to 376; with the button's right edge at 380, left would
  // be 4, so the margin lifts it to 12 and the popover ends at 388.
  const width = Math.min(WIDTH, window.innerWidth - 2 * MARGIN)
  return {
    top: button.bottom + 6,
    left: Math.max(MARGIN, button.right - width),
    width,
    maxHeight: window.innerHeight * 0.7,
  }
}

/** The end of what a command has written; it follows as more comes. */
function Output({ process: { status, command, repoName, outputTail } }: { process: ProcessSnapshot }) {
  const t = useText()
  const block = useRef<HTMLPreElement>(null)
  // Setting the full scroll height is enough, as the browser stops at the last possible position.
  // It runs only when the text changes, so a reader who has scrolled up stays there until more
  // output arrives.
  useEffect(() => {
    if (block.current) block.current.scrollTop = block.current.scrollHeight
  }, [outputTail])
  return (
    <div className="shrink-0 border-t border-line p-3">
      <p className="mb-2 flex items-center gap-2 text-xs leading-4">
        <ProcessDot status={status} />
        <span className="truncate font-mono">{command}</span>
        <span className="ml-auto max-w-40 shrink-0 truncate text-muted">{repoName}</span>
      </p>
      <pre
        ref={block}
        // oxlint-disable-next-line jsx-a11y/no-noninteractive-tabindex -- the keyboard scrolls it
        tabIndex={0}
        aria-label={t('processes.output')}
        className="max-h-44 overflow-auto rounded-md bg-floor p-2.5 font-mono text-2xs leading-4 whitespace-pre-wrap wrap-anywhere select-text"
      >
        {outputTail || <span className="text-faint">{t('processes.noOutput')}</span>}
      </pre>
    </div>
  )
}

interface Props {
  processes: LocalProcesses
  /**
   * The result of the folder hook, called by the menu; calling it again here would make a second,
   * separate choice.
   */
  place: ReturnType<typeof useFolder>
  triggerRef: RefObject<HTMLButtonElement | null>
  /** What stays when the popover closes. */
  command: string
  onCommandChange(command: string): void
  /**
   * The last failure; the menu clears it as the next action starts.
   */
  error: string | null
  /**
   * Null until something is chosen, and it may name a process that the list doesn't have yet.
   */
  selectedId: string | null
  onSelect(id: string): void
  /**
   * Takes no argument: the menu already holds the draft and the folder.
   */
  onRun(): void
  onStop(id: string): void
  onRestart(id: string): void
  onClose(): void
}

/** Runs commands in the linked folders of this computer, and shows those that ran. */
export function ProcessPopover({ processes, triggerRef, command, error, selectedId, onSelect, ...props }: Props) {
  const t = useText()
  const { onRun, onStop, onRestart, onClose } = props
  const { list, runningCount } = processes
  // Read through `props` and not destructured above, because a local `place` would hide the
  // positioning function that the anchoring below needs.
  const { folders, folder, choose } = props.place
  const popover = useRef<HTMLDivElement>(null)
  const input = useRef<HTMLInputElement>(null)
  useAnchored(popover, triggerRef, place)
  // The trigger counts as inside, since its own click toggles the popover. If a press on it closed
  // the popover first, the click that follows would open it again.
  useOutsidePress([popover, triggerRef], onClose)
  // Focus goes back to the button because the field that had it disappears with the popover.
  useEscapeToClose(true, () => {
    onClose()
    triggerRef.current?.focus()
  })
  // The empty dependency list makes this happen once per opening, so later renders don't pull
  // focus back to the field.
  useEffect(() => input.current?.focus(), [])

  // A reversed copy: the list is React state in the order in which commands began, and reversing
  // it in place would change that state.
  const newestFirst = list.toReversed()
  // With processes a and b and nothing selected, b is shown, being the newer; choosing a keeps a
  // even when c starts elsewhere. An empty list leaves this undefined and no output is drawn. The
  // rows compare by object, which works because this comes from the same list.
  const selected = list.find(({ id }) => id === selectedId) ?? newestFirst[0]
  const submit = (event: FormEvent) => {
    // Without this the browser would submit the form itself and load the page anew.
    event.preventDefault()
    onRun()
  }
  // Rendered into the body, outside the top bar's own elements, so their clipping doesn't cut it
  // off. The output is keyed by process id: another selection mounts a new block, which scrolls to
  // its end even if both texts are equal.
  return createPortal(
    <div
      {...PORTAL}
      {...keepEventsInside}
      ref={popover}
      role="dialog"
      aria-label={t('processes.title')}
      className={`quillon-dropdown animate-menu-in fixed flex flex-col overflow-hidden ${LAYERS.dropdown}`}
    >
      <div className="flex shrink-0 items-center justify-between gap-3 px-3 pt-3 pb-2">
        <h2 className="font-semibold">{t('processes.title')}</h2>
        <span className="text-xs text-muted">{t('processes.runningCount', { n: runningCount })}</span>
      </div>
      <form className="shrink-0 border-b border-line px-3 pb-3" onSubmit={submit}>
        <div className="flex items-center gap-2">
          <span aria-hidden className="font-mono text-muted">
            $
          </span>
          <input
            ref={input}
            value={command}
            placeholder={t('processes.placeholder')}
            aria-label={t('processes.commandLabel')}
            spellCheck={false}
            autoComplete="off"
            autoCapitalize="none"
            data-voice-dictation-exclude="true"
            className="quillon-input min-w-0 flex-1 font-mono"
            onChange={({ target }) => props.onCommandChange(target.value)}
          />
          <Button type="submit" size="sm" disabled={!command.trim() || !props.place.isKnown}>
            <Play size={12} aria-hidden />
            {t('processes.run')}
          </Button>
        </div>
        {folder && (
          <div
            role="group"
            aria-label={t('processes.folder')}
            className="mt-2 flex flex-wrap items-center gap-1 text-xs"
          >
            <span className="mr-1 text-muted">{t('processes.folder')}</span>
            {folders.length > 1 ? (
              folders.map(({ id, name, path }) => (
                <button
                  key={id}
                  type="button"
                  title={path}
                  aria-pressed={id === folder.id}
                  onClick={() => choose(id)}
                  className="max-w-40 truncate rounded-md px-1.5 py-0.5 text-muted transition hover:bg-hover hover:text-ink aria-pressed:bg-accent/15 aria-pressed:text-accent-text"
                >
                  {name}
                </button>
              ))
            ) : (
              <span className="truncate" title={folder.path}>
                {folder.name}
              </span>
            )}
          </div>
        )}
        {error && (
          <p role="alert" className="mt-1.5 text-xs leading-4 wrap-anywhere text-error">
            {error}
          </p>
        )}
      </form>
      {list.length === 0 ? (
        <p className="px-5 py-8 text-center text-muted">{t('processes.empty')}</p>
      ) : (
        <ul className="min-h-16 flex-1 overflow-y-auto p-1.5">
          {newestFirst.map((process) => (
            <ProcessListRow
              key={process.id}
              process={process}
              isSelected={process === selected}
              onSelect={() => onSelect(process.id)}
              onStop={() => onStop(process.id)}
              onRestart={() => onRestart(process.id)}
              t={t}
            />
          ))}
        </ul>
      )}
      {selected && <Output key={selected.id} process={selected} />}
    </div>,
    document.body,
  )
}
