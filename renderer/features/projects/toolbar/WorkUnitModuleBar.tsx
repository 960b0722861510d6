import { useEffect, useEffectEvent, useRef } from 'react'
import { useLanguage, useText } from '../../../core/i18n.ts'
import { referenceAttributes } from '../../../ui/references/references.ts'
import { useScrollEdgeFade } from '../../../ui/behaviour/useScrollEdgeFade.ts'
import { PHONE_WIDTH, useMediaQuery } from '../../../ui/behaviour/useMediaQuery.ts'
import { useWidth } from '../../../ui/behaviour/useWidth.ts'
import { leaveFile } from '../files/file-tabs.ts'
import { resolveProjectExperience } from '../logic/experience.ts'
import { PROJECT_MODULES, useProjectData, useProjectPlace, type ProjectModule } from '../page-context.ts'
import { PROJECT_MODULE_ICONS } from './module-icons.ts'
import { ProjectTools } from './ProjectTools.tsx'

/** Beside the tools. */
const PADDING = 16

const isKnown = (module: string): module is ProjectModule => PROJECT_MODULES.some((known) => known === module)

/** Scrolls the bar no further than it takes to show all of the button. */
function reveal(button: HTMLElement) {
  const bar = button.parentElement!.parentElement!
  if (!bar.clientWidth) return
  const { paddingLeft, paddingRight } = getComputedStyle(button.parentElement!)
  const start = bar.getBoundingClientRect().left + Number.parseFloat(paddingLeft)
  const end = bar.getBoundingClientRect().left + bar.clientWidth - Number.parseFloat(paddingRight)
  const { left, right } = button.getBoundingClientRect()
  if (left < start) bar.scrollLeft += Math.floor(left - start)
  else if (right > end) bar.scrollLeft += Math.ceil(right - end)
}

/** The parts of the project, in the order that its kind gives them, and what can be done with all of it. */
export default function WorkUnitModuleBar() {
  const t = useText()
  const language = useLanguage()
  const { project } = useProjectData()
  const { module: current, showModule } = useProjectPlace()
  const modules = resolveProjectExperience(project).modules.filter(isKnown)
  const fade = useScrollEdgeFade()
  const active = useRef<HTMLButtonElement>(null)

  const keepInSight = useEffectEvent(() => active.current && reveal(active.current))
  const order = modules.join()
  useEffect(() => {
    keepInSight()
    const bar = active.current?.parentElement?.parentElement
    if (!active.current || !bar) return
    const sizes = new ResizeObserver(() => keepInSight())
    sizes.observe(bar)
    sizes.observe(active.current)
    return () => sizes.disconnect()
  }, [order, current, language])

  const isPhone = useMediaQuery(PHONE_WIDTH)
  const [bar, barWidth] = useWidth<HTMLDivElement>()
  const [names, namesWidth] = useWidth<HTMLDivElement>()
  return (
    <div ref={bar} className="@container flex shrink-0 border-b border-line">
      <nav
        ref={fade.ref}
        style={fade.style}
        aria-label={t('workUnit.modules')}
        className="min-w-0 flex-1 overflow-x-auto [scrollbar-width:none]"
      >
        <div ref={names} className="flex h-10 w-max gap-5 px-4 @max-[900px]:gap-3.5">
          {modules.map((module) => {
            const Icon = PROJECT_MODULE_ICONS[module]
            const name = t(`workUnit.module.${module}`)
            const isCurrent = module === current
            return (
              <button
                key={module}
                ref={isCurrent ? active : undefined}
                type="button"
                aria-current={isCurrent ? 'page' : undefined}
                onClick={() => {
                  leaveFile()
                  showModule(module)
                }}
                className="relative flex items-center gap-1.5 font-medium whitespace-nowrap text-muted -outline-offset-2 transition-colors after:absolute after:inset-x-0 after:bottom-0 after:h-0.5 after:rounded-t-full hover:text-ink aria-[current]:text-ink aria-[current]:after:bg-ink"
                {...referenceAttributes({
                  kind: 'view',
                  name,
                  project: { id: project.id, name: project.name },
                  query: {
                    view: module,
                    card: null,
                    document: null,
                    panel: null,
                    attention: null,
                    ...(module !== 'tasks' && { scope: null }),
                  },
                })}
              >
                <Icon size={14} aria-hidden className="@max-[1040px]:hidden" />
                {name}
              </button>
            )
          })}
        </div>
      </nav>
      {!isPhone && current !== 'orchestration' && (
        <div className="flex shrink-0 pr-4">
          <ProjectTools room={barWidth - namesWidth - PADDING} />
        </div>
      )}
    </div>
  )
}
