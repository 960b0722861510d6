/*
 * Sorts the project's cards by their last change, the newest first, and hands the first 50 to
 * DatedCards with the time of that change.
 */
import { PencilLine } from 'lucide-react'
import { useText } from '../../../core/i18n.ts'
import { formatDate } from '../../../ui/format/date-format.ts'
import { useProjectData } from '../page-context.ts'
import { PROJECT_MODULE_ICONS } from '../toolbar/module-icons.ts'
import { DatedCards } from './DatedCards.tsx'

/**
 * The cut comes after the sorting: of 60 cards, the 10 with the oldest changes drop out.
 */
const MOST = 50

/** The cards that changed last. */
export default function ProjectActivityView() {
  const t = useText()
  // Shared through the context, so they are sorted with toSorted, which leaves this array as it
  // is.
  const { cards } = useProjectData()
  const Icon = PROJECT_MODULE_ICONS.activity
  return (
    <DatedCards
      icon={<Icon aria-hidden />}
      title={t('activity.projectTitle')}
      hint={t('activity.projectHint')}
      empty={{ title: t('activity.projectEmpty') }}
      cards={cards.toSorted((a, b) => Date.parse(b.updatedAt) - Date.parse(a.updatedAt)).slice(0, MOST)}
      detailOf={({ updatedAt }) => ({
        mark: <PencilLine size={16} aria-hidden className="text-faint" />,
        date: (
          <time dateTime={updatedAt}>
            {formatDate(new Date(updatedAt), { day: '2-digit', month: 'short', hour: '2-digit', minute: '2-digit' })}
          </time>
        ),
      })}
    />
  )
}
