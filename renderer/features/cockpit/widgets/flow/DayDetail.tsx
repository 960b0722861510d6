/*
 * Lists the cards due on one day below the month grid, under a line with the date and their count.
 * It gets the day and its entries ready made and only decides what a row can open.
 */
import type { CalendarEntry } from '../../../../api/cockpit-data.ts'
import { useText } from '../../../../core/i18n.ts'
import { formatDate } from '../../../../ui/format/date-format.ts'
import type { IsoDate } from '../../../../ui/dates/iso-date.ts'
import { HueDot, OpenRow } from '../../kit/ScrollList.tsx'
import type { CockpitWidgetActions } from '../../widget-data.ts'
import { makeCardOpener } from './card-opener.ts'
import { DUE_PRIORITY_HUES } from './due-priorities.ts'

/**
 * Limits the rows, not the count above them: with 15 cards due the heading says 15 and the list
 * has 12.
 */
const SHOWN = 12

interface Props {
  day: IsoDate
  entries: readonly CalendarEntry[]
  /**
   * Matters only without entries: a day that is known is called free, an unknown one leaves the
   * place blank.
   */
  isKnown: boolean
  actions: CockpitWidgetActions
}

/** What is due on the chosen day. */
export function DayDetail({ day, entries, isKnown, actions }: Props) {
  const t = useText()
  // May be missing, depending on the actions. A row is clickable only with an opener and a project
  // id, since opening needs both ids.
  const open = makeCardOpener(actions)
  return (
    <section className="mt-2 shrink-0 border-t border-line pt-2">
      <p className="flex justify-between gap-2 text-xs text-muted">
        <span className="truncate">{formatDate(day, { weekday: 'long', day: 'numeric', month: 'long' })}</span>
        <span>
          {entries.length
            ? t('cockpit.widgets.dueCount', { count: entries.length })
            : isKnown && t('cockpit.widgets.dueFree')}
        </span>
      </p>
      <ul className="max-h-28 overflow-y-auto">
        {entries.slice(0, SHOWN).map(({ id, title, priority, projectId, projectName }) => (
          <OpenRow
            key={id}
            hue={DUE_PRIORITY_HUES[priority]}
            title={title}
            lead={<HueDot />}
            chip={projectName && <span className="max-w-[42%] truncate text-xs text-muted">{projectName}</span>}
            onClick={open && projectId ? () => open({ id, projectId }) : undefined}
            description={
              actions.openCard
                ? t('cockpit.widgets.calendar.openCard', { title })
                : t('cockpit.widgets.calendar.openProject', { name: projectName ?? title })
            }
          />
        ))}
      </ul>
    </section>
  )
}
