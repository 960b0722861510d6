/*
 * Plays the dashboard as a row of slides that change by timer, key or button. The chosen slide is
 * remembered by name as well as by place, because the set of slides follows the data and can
 * change under it. Each render finds the place again, builds the signals and, after the commit,
 * fits the slide to the measured frame. Steps by hand go through `go`, which holds back quick
 * repeats; the timer moves on through `advance`, which doesn't.
 */
import { useEffect, useEffectEvent, useLayoutEffect, useRef, useState, type KeyboardEvent } from 'react'
import type { PilotageDashboard } from '../../../../api/pilotage-records.ts'
import { useOrgWorkspace } from '../../../../contexts/org-workspace.tsx'
import { useText } from '../../../../core/i18n.ts'
import { useNow } from '../../../../ui/behaviour/useNow.ts'
import { useElementSize } from '../../../../ui/figures/element-size.ts'
import { BoardroomDeckNav } from './BoardroomDeckNav.tsx'
import { fitSlide } from './fit-slide.ts'
import { buildBoardroomNarrative, type ExecMode } from './narrative.ts'
import { Backdrop } from './parts.tsx'
import { BoardroomSlide, slidesOf, type SlideKey } from './slides.tsx'

/**
 * Used for the timer and handed to the navigation for its moving bar, so that both end together.
 */
const PERIOD_MS = 12_000
/** Two quick presses are one step. */
const PAUSE_MS = 700

interface Props {
  dashboard: PilotageDashboard
  mode: ExecMode
  showAiCosts: boolean
  startsPlaying: boolean
}

/** The state of the workspace as slides for a meeting. */
export function BoardroomDeck({ dashboard, mode, showAiCosts, startsPlaying }: Props) {
  const t = useText()
  const now = useNow('minute')
  const { currentOrg, currentWorkspace } = useOrgWorkspace()
  const [attach, { w, h }] = useElementSize()
  const [chosen, setChosen] = useState<{ name: SlideKey; at: number }>({ name: 'cover', at: 0 })
  const [isPlaying, setPlaying] = useState(startsPlaying)
  const [isPointed, setPointed] = useState(false)
  const [movedAt, setMovedAt] = useState(0)
  const slides = slidesOf(dashboard)
  // `at` must be a valid index, so callers wrap or clamp it first.
  const show = (at: number) => setChosen({ name: slides[at]!, at })
  // Slides come and go with what they tell: the others stay in sight meanwhile, and the next one follows a lost one.
  const found = slides.indexOf(chosen.name)
  // When the fifth and last slide (place 4) disappears, four are left and the place becomes 3.
  // When one from the middle goes, the same place now holds its successor.
  const position = found < 0 ? Math.min(chosen.at, slides.length - 1) : found
  // Sets state during render, so React renders again at once. It can't loop: the name stored now
  // is in `slides`, and the next pass finds it.
  if (found < 0) show(position)
  const signals = buildBoardroomNarrative(dashboard, mode, now, showAiCosts)

  const go = (to: number) => {
    const time = Date.now()
    // A press that changes nothing returns before the time is noted, so it doesn't hold back the
    // next real step.
    if (to === position || time - movedAt < PAUSE_MS) return
    setMovedAt(time)
    // Wraps at both ends. With six slides, -1 becomes 5 and 6 becomes 0; adding the length first
    // keeps the remainder from being negative.
    show((to + slides.length) % slides.length)
  }
  // An effect event reads the latest slides and position without being a dependency, so that a new
  // dashboard alone doesn't restart the timer.
  const advance = useEffectEvent(() => show((position + 1) % slides.length))
  // A step by hand, or a change in the number of slides, starts the full period again. So does the
  // pointer leaving the slide: time spent before it came isn't kept.
  useEffect(() => {
    if (!isPlaying || isPointed) return
    const timer = setTimeout(advance, PERIOD_MS)
    return () => clearTimeout(timer)
  }, [isPlaying, isPointed, position, slides.length])

  const press = (event: KeyboardEvent<HTMLElement>) => {
    // On one of the buttons below the same keys press it.
    if (event.target !== event.currentTarget || event.ctrlKey || event.metaKey || event.altKey) return
    if (event.key === ' ' || event.key === 'ArrowRight') go(position + 1)
    else if (event.key === 'ArrowLeft') go(position - 1)
    else if (event.key.toLowerCase() === 'p') setPlaying((playing) => !playing)
    else return
    // Reached only for the keys handled above. It stops the space bar from scrolling the page as
    // well; other keys keep their usual effect.
    event.preventDefault()
  }
  const name = slides[position]!
  const slide = useRef<HTMLDivElement>(null)
  // Whatever has changed may need more room, or less.
  useLayoutEffect(() => {
    // Runs after every commit and before the browser paints, so that the unfitted size isn't seen.
    // The element is missing until the frame has a measured size.
    if (slide.current) fitSlide(slide.current, w, h)
  })
  return (
    // oxlint-disable-next-line jsx-a11y/no-noninteractive-element-interactions -- its keys do what its buttons do
    <div
      role="group"
      aria-label={t('cockpit.boardroom.deckLabel')}
      // oxlint-disable-next-line jsx-a11y/no-noninteractive-tabindex -- it takes the keys that change the slide
      tabIndex={0}
      onKeyDown={press}
      className="flex min-h-0 flex-1 flex-col rounded-md"
    >
      <div
        ref={attach}
        aria-live={isPlaying ? 'off' : 'polite'}
        onPointerEnter={() => setPointed(true)}
        onPointerLeave={() => setPointed(false)}
        className="relative min-h-0 flex-1 overflow-hidden"
      >
        <Backdrop score={dashboard.stats.healthScore} slide={name} />
        {w > 0 && h > 0 && (
          <div key={name} ref={slide} className="absolute left-0 origin-top-left animate-fade-in overflow-hidden">
            <BoardroomSlide
              name={name}
              dashboard={dashboard}
              signals={signals}
              workspace={currentWorkspace?.name ?? ''}
              organization={currentOrg?.name ?? ''}
              showAiCosts={showAiCosts}
            />
          </div>
        )}
      </div>
      <BoardroomDeckNav
        position={position}
        count={slides.length}
        isPlaying={isPlaying}
        // The pointer on the slide holds it.
        periodMs={isPlaying && !isPointed ? PERIOD_MS : undefined}
        onPrevious={() => go(position - 1)}
        onNext={() => go(position + 1)}
        onGo={go}
        onTogglePlay={() => setPlaying((playing) => !playing)}
      />
    </div>
  )
}
