/*
 * Draws the end of a build from its BuildState. Missing parts come first as a warning; once a
 * project id is known, the phases, two ways into the project and a tip follow. Nothing is fetched
 * or kept here: a click only tells the parent, through onOpen, which view was chosen.
 */
import { Check, Clock3, KanbanSquare, Lightbulb, Map as MapIcon, type LucideIcon } from 'lucide-react'
import { useText } from '../../../../core/i18n.ts'
import { Badge } from '../../../../ui/Badge.tsx'
import { Callout } from '../../../../ui/layout/Callout.tsx'
import { DEGRADED_PART_MESSAGE_KEYS, type BuildPhase, type BuildState } from '../logic/build-progress.ts'

/**
 * Lists the phases in the order of the roadmap, which both the numbering and the choice of the
 * next phase rely on. The heading's fixed id names the section, so the list should stand only once
 * on a page.
 */
function Phases({ phases }: { phases: readonly BuildPhase[] }) {
  const t = useText()
  return (
    <section aria-labelledby="built-phases" className="rounded-lg border border-line bg-surface p-3.5">
      <h3 id="built-phases" className="mb-2 font-semibold">
        {t('wizard.exec.roadmap')}
      </h3>
      <ol className="grid gap-1">
        {phases.map(({ name, executed }, at) => {
          // Only the second phase can be next. With executed flags of true, false, false, the
          // second gets the badge and the third is muted; if the second is executed as well, no
          // phase is marked as next.
          const isNext = at === 1 && !executed
          const Icon = executed ? Check : Clock3
          return (
            // oxlint-disable-next-line react/no-array-index-key -- phases have no id here, and two may have one name
            <li key={at} className={`flex min-h-7 items-center gap-2 ${executed || isNext ? '' : 'text-muted'}`}>
              <Icon size={14} aria-hidden className={`shrink-0 ${executed ? 'text-success' : 'text-faint'}`} />
              <span className="min-w-0 flex-1 wrap-anywhere">{name}</span>
              {executed && <Badge variant="success">{t('wizard.exec.phaseGenerated')}</Badge>}
              {isNext && <Badge variant="accent">{t('wizard.exec.phaseNext')}</Badge>}
            </li>
          )
        })}
      </ol>
    </section>
  )
}

/**
 * One large button for a way into the project. Title and hint both lie inside it, so they are read
 * out together as its name, while the icon is hidden from screen readers. The explicit type keeps
 * it from submitting a form around it.
 */
function Way({ Icon, title, hint, onOpen }: { Icon: LucideIcon; title: string; hint: string; onOpen(): void }) {
  return (
    <button
      type="button"
      onClick={onOpen}
      className="flex min-w-0 items-start gap-3 rounded-lg border border-line-strong bg-surface p-3.5 text-left transition hover:bg-hover"
    >
      <Icon size={18} aria-hidden className="mt-px shrink-0 text-accent" />
      <span className="min-w-0">
        <span className="block leading-5 font-semibold">{title}</span>
        <span className="block text-xs leading-4 text-muted">{hint}</span>
      </span>
    </button>
  )
}

interface Props {
  build: BuildState
  /**
   * Gets the view alone; the parent has to know which project is meant.
   */
  onOpen(view: 'board' | 'roadmap'): void
}

/** The project stands: what is in it, what is missing, and where to begin. */
export function BuildDone({ build, onOpen }: Props) {
  const t = useText()
  // The parts can serve as keys because takeBuildEvent keeps none of them twice. An empty
  // projectId hides everything but the warning, since there would be no project to open.
  const { degraded, phases, projectId } = build
  // The phases are listed from two upwards; a single one would leave no next phase to point to.
  return (
    <>
      {degraded.length > 0 && (
        <Callout tone="warning" role="status">
          {degraded.map((part) => (
            <p key={part}>{t(DEGRADED_PART_MESSAGE_KEYS[part])}</p>
          ))}
        </Callout>
      )}
      {projectId && (
        <>
          {phases.length > 1 && <Phases phases={phases} />}
          <div className="grid grid-cols-[repeat(auto-fit,minmax(min(100%,15rem),1fr))] gap-3">
            <Way
              Icon={KanbanSquare}
              title={t('wizard.exec.exploreBoard')}
              hint={t('wizard.exec.exploreBoardHint')}
              onOpen={() => onOpen('board')}
            />
            <Way
              Icon={MapIcon}
              title={t('wizard.exec.viewRoadmap')}
              hint={t('wizard.exec.viewRoadmapHint')}
              onOpen={() => onOpen('roadmap')}
            />
          </div>
          <p className="flex items-start gap-2 text-xs leading-4.5 text-muted">
            <Lightbulb size={14} aria-hidden className="mt-0.5 shrink-0 text-warning" />
            <span>
              <b className="font-semibold text-ink">{t('wizard.exec.tipLabel')}</b> {t('wizard.exec.tipText')}
            </span>
          </p>
        </>
      )}
    </>
  )
}
