/*
 * The parts of the follow-up panel that report rather than configure: the main switch with the
 * last check, the current subjects, and the coverage with today's usage. They draw on the server's
 * `status`, which they never change themselves. The main switch edits the shared draft, and
 * loading more subjects goes through `followUps`. Texts for states and categories are looked up by
 * keys built from the server's values.
 */
import { Bot } from 'lucide-react'
import { Link } from 'react-router'
import type { PellInitiative, PellProactivitySnapshot } from '../../../../api/pell-follow-up.ts'
import { textFor, useText } from '../../../../core/i18n.ts'
import { Button } from '../../../../ui/Button.tsx'
import { formatDateTime } from '../../../../ui/format/date-format.ts'
import { Property, PropertyList } from '../../../../ui/layout/PropertyList.tsx'
import { SectionHeading } from '../../../../ui/layout/SectionHeading.tsx'
import { toInternalAppPath } from '../../../../ui/markdown/app-links.ts'
import { Toggle } from '../../../../ui/Toggle.tsx'
import type { FollowUps } from './useFollowUps.ts'

interface Props {
  status: PellProactivitySnapshot
  followUps: FollowUps
}

/** Whether Pell follows at all. */
export function SummarySection({ status, followUps }: Props) {
  const t = useText()
  const { draft, isSaving, edit } = followUps
  // True only while the draft differs from what is saved. With following saved as off and the
  // switch turned on, the text says that it will be on; after a save both agree and the lifecycle
  // text returns. Without a draft this is falsy and the switch shows off.
  const willChange = draft && draft.enabled !== status.settings.enabled
  // The switch only edits the draft, so flipping it has no effect on the server until the panel's
  // Save is pressed, and flipping it back removes the difference.
  return (
    <section className="grid gap-2 rounded-lg border border-ai/28 bg-ai/6 p-3">
      <div className="flex items-center gap-3">
        <span aria-hidden className="grid size-8 shrink-0 place-items-center rounded-md bg-ai/15 text-ai">
          <Bot size={16} />
        </span>
        <div className="min-w-0 flex-1">
          <h3 className="leading-5 font-semibold">{t('pellFollowUp.continuousFollowUp')}</h3>
          <p className="text-xs leading-4 text-muted">
            {willChange
              ? t(draft.enabled ? 'pellFollowUp.willBeOn' : 'pellFollowUp.willBeOff')
              : t(`pellFollowUp.lifecycle.${status.lifecycle}`)}
          </p>
        </div>
        <Toggle
          ariaLabel={t('pellFollowUp.enable')}
          checked={draft?.enabled ?? false}
          disabled={isSaving}
          onChange={(enabled) => edit({ enabled })}
        />
      </div>
      <p className="leading-4.5 text-muted">
        {t('pellFollowUp.intro')} {t('pellFollowUp.inactivity', { count: status.inactivityDays })}
      </p>
      {status.lastScanAt && (
        <p className="text-xs text-faint">
          {t('pellFollowUp.lastCheck', {
            date: formatDateTime(status.lastScanAt, { dateStyle: 'medium', timeStyle: 'short' }),
          })}
        </p>
      )}
    </section>
  )
}

/**
 * One subject as a row. It has no actions of its own: following its link is the only thing to do
 * here, and `onFollow` lets the panel close so that it doesn't cover the page it leads to.
 */
function SubjectRow({ subject, onFollow }: { subject: PellInitiative; onFollow(): void }) {
  const t = useText()
  const { title, detail, state, importance, href } = subject
  // Gives a path only for an address inside the app. Without one the row is a plain block with the
  // same content, so the subject is still listed but can't be clicked.
  const path = toInternalAppPath(href)
  const content = (
    <>
      <i
        aria-hidden
        className={`mt-1.5 size-2 shrink-0 rounded-full ${importance === 'urgent' ? 'bg-warning' : 'bg-ai'}`}
      />
      <span className="min-w-0 flex-1">
        <span className="block font-medium wrap-anywhere">{title}</span>
        <span className="line-clamp-2 text-xs leading-4.5 wrap-anywhere text-muted">{detail}</span>
      </span>
      <span className="shrink-0 text-xs leading-5 text-faint">{t(`pellFollowUp.states.${state}`)}</span>
    </>
  )
  // The negative margin and the padding cancel out: the text lines up with the heading while the
  // hover background reaches a little past it on both sides.
  const look = '-mx-2 flex items-start gap-2.5 rounded-md px-2 py-2 leading-5'
  return path ? (
    <Link to={path} onClick={onFollow} className={`${look} transition hover:bg-hover`}>
      {content}
    </Link>
  ) : (
    <div className={look}>{content}</div>
  )
}

/** What needs the reader now. */
export function SubjectsSection({ status, followUps, onFollow }: Props & { onFollow(): void }) {
  const t = useText()
  // The empty text depends only on the loaded list, and the button only on the cursor, so more can
  // be loaded for as long as the server hands one out. The button waits during a save.
  return (
    <section>
      <SectionHeading level={3} title={t('pellFollowUp.currentSubjects')} />
      {status.initiatives.length ? (
        <ul>
          {status.initiatives.map((subject) => (
            <li key={subject.id}>
              <SubjectRow subject={subject} onFollow={onFollow} />
            </li>
          ))}
        </ul>
      ) : (
        <p className="text-muted">{t('pellFollowUp.noSubjects')}</p>
      )}
      {status.nextInitiativesCursor && (
        <Button
          variant="ghost"
          size="sm"
          disabled={followUps.isSaving}
          onClick={() => void followUps.loadMore('initiatives')}
        >
          {t('pellFollowUp.loadMore')}
        </Button>
      )}
    </section>
  )
}

/** What Pell is able to check, and what it did today. */
export function CoverageSection({ status }: Pick<Props, 'status'>) {
  const t = useText()
  const { coverage, today } = status
  // A category with null coverage is left out. This filter has to come first, because the list
  // below destructures `state` and `reason`, and doing that to null would throw.
  const categories = Object.entries(coverage).filter(([, known]) => known !== null)
  // Keys built from server values may have no text, so a substitute is passed along: the raw
  // category name for a label, and the text of the general state for a reason. The two counts are
  // translated on their own first, so each gets its own plural before both go into one sentence.
  return (
    <section>
      <SectionHeading level={3} title={t('pellFollowUp.coverage')} />
      <PropertyList>
        {categories.map(([category, { state, reason }]) => (
          <Property key={category} label={textFor(`pellFollowUp.categories.${category}`, category)}>
            <span className={state === 'unavailable' ? 'text-warning' : ''}>
              {textFor(`pellFollowUp.coverageReasons.${reason}`, t(`pellFollowUp.coverageStates.${state}`))}
            </span>
          </Property>
        ))}
      </PropertyList>
      <p className="mt-2 text-xs text-muted">
        {t('pellFollowUp.usage', {
          messages: t('pellFollowUp.messageCount', { count: today.messages }),
          analyses: t('pellFollowUp.analysisCount', { count: today.analyses }),
        })}
      </p>
    </section>
  )
}
