/*
 * Draws the progress line, the step buttons and the play button of the deck. It holds no state:
 * the position comes in, and presses go back out through the callbacks. Its timed bar only mirrors
 * the deck's timer and never changes the slide itself.
 */
import { ChevronLeft, ChevronRight, Pause, Play } from 'lucide-react'
import { useText } from '../../../../core/i18n.ts'
import { IconButton } from '../../../../ui/IconButton.tsx'
import { formatNumber } from '../../../../ui/format/number-format.ts'

interface Props {
  /**
   * Counted from 0, as `onGo` expects it too. Labels and the counter add 1.
   */
  position: number
  count: number
  isPlaying: boolean
  /** How long the slide stays, while nothing holds it. */
  periodMs: number | undefined
  /**
   * Called on the first slide too, as `onNext` is on the last: the buttons are never disabled
   * here, so the caller has to wrap around.
   */
  onPrevious(): void
  onNext(): void
  onGo(position: number): void
  onTogglePlay(): void
}

/**
 * Pads to two digits, so that 3 of 12 reads 03 / 12 and the counter keeps its width.
 */
const two = (number: number) => formatNumber(number, { minimumIntegerDigits: 2 })

export function BoardroomDeckNav({
  position,
  count,
  isPlaying,
  periodMs,
  onPrevious,
  onNext,
  onGo,
  onTogglePlay,
}: Props) {
  const t = useText()
  // At position 2 of 5 the blue line reaches 60 %, and the timed bar lies on its last fifth, from
  // 40 % and 20 % wide. The key of that bar changes with position and count, so React mounts it
  // anew and it grows from zero again. Without `periodMs` it is removed, and it also starts over
  // when the period returns.
  return (
    <div className="@container shrink-0">
      <span aria-hidden className="relative block h-0.5 overflow-hidden rounded-full bg-press">
        <i
          className="block h-full bg-blue transition-[width] duration-500 motion-reduce:transition-none"
          style={{ width: `${((position + 1) / count) * 100}%` }}
        />
        {periodMs && (
          <i
            key={`${position}/${count}`}
            className="absolute inset-y-0 origin-left bg-ink transition-transform ease-linear motion-reduce:hidden starting:scale-x-0"
            style={{
              left: `${(position / count) * 100}%`,
              width: `${100 / count}%`,
              transitionDuration: `${periodMs}ms`,
            }}
          />
        )}
      </span>
      <div className="mt-1.5 flex items-center gap-1">
        <IconButton size="sm" icon={<ChevronLeft />} label={t('cockpit.boardroom.prevSlide')} onClick={onPrevious} />
        {Array.from({ length: count }, (_, at) => (
          <button
            key={at}
            type="button"
            aria-label={t('cockpit.boardroom.goToSlide', { number: at + 1 })}
            aria-current={at === position ? 'step' : undefined}
            onClick={() => onGo(at)}
            className="hidden h-6 min-w-6 place-items-center rounded-sm @md:grid"
          >
            <i className={`h-1.5 rounded-full ${at === position ? 'w-4 bg-blue' : 'w-1.5 bg-line-strong'}`} />
          </button>
        ))}
        <IconButton size="sm" icon={<ChevronRight />} label={t('cockpit.boardroom.nextSlide')} onClick={onNext} />
        <span className="ml-auto text-xs whitespace-nowrap text-muted tabular-nums">{`${two(position + 1)} / ${two(count)}`}</span>
        <IconButton
          size="sm"
          icon={isPlaying ? <Pause /> : <Play />}
          label={t('cockpit.boardroom.autoPlay')}
          aria-pressed={isPlaying}
          selected={isPlaying}
          onClick={onTogglePlay}
        />
      </div>
    </div>
  )
}
