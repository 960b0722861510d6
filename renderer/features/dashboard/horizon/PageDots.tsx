/** Fills the dot of the open page until the next one comes. */
const fillIn = (ms: number) => (dot: HTMLElement | null) => {
  const filling = dot?.animate?.([{ transform: 'scaleX(0)' }, { transform: 'none' }], ms)
  return () => filling?.cancel()
}

const Filling = ({ ms }: { ms: number }) => (
  <i ref={fillIn(ms)} className="block h-full origin-left rounded-full bg-ink" />
)

interface Props {
  names: readonly string[]
  current: number
  /** The one with an edge around its dot. */
  marked?: number
  /** How long the open page stays, where the next one comes by itself. */
  staysMs?: number | undefined
  onChoose(index: number): void
}

/** A dot for each page, the one that is open wider than the others. */
export const PageDots = ({ names, current, marked, staysMs, onChoose }: Props) =>
  names.map((name, at) => (
    <button
      // oxlint-disable-next-line react/no-array-index-key -- two projects may have one name
      key={at}
      type="button"
      aria-label={name}
      aria-current={at === current || undefined}
      onClick={() => onChoose(at)}
      className="group grid h-6 min-w-6 place-items-center rounded-md"
    >
      <i
        className={`block h-1.5 rounded-full transition-all ${at === current ? 'w-5 bg-accent' : 'w-1.5 bg-line-strong group-hover:bg-muted'} ${at === marked ? 'ring-2 ring-amber ring-offset-2 ring-offset-floor' : ''}`}
      >
        {at === current && staysMs !== undefined && <Filling ms={staysMs} />}
      </i>
    </button>
  ))
