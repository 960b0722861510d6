/*
 * Shows how visits lead to accounts, first as totals for the period and then by landing page. The
 * same four figures make up the cards, the column heads and the cells, all taken from one list.
 * Notes around them give the base of the figures and the number of accounts whose origin is
 * unknown. Without landing pages, a notice stands in place of the table, while the totals stay.
 */
import type { AdminSiteStats } from '../../../api/admin-records.ts'
import { useText } from '../../../core/i18n.ts'
import { formatNumber } from '../../../ui/format/number-format.ts'
import { SectionHeading } from '../../../ui/layout/SectionHeading.tsx'
import { Surface } from '../../../ui/Surface.tsx'
import { AdminStatCard } from '../kit/AdminStatCard.tsx'
import { TwoLines } from '../kit/AdminTable.tsx'
import { FigureTable } from './FigureTable.tsx'
import { sourceName } from './website-names.ts'

/**
 * The API may leave this part out. The type excludes that case, so whoever renders the section has
 * to check for it first.
 */
type Props = NonNullable<AdminSiteStats['acquisition']>

/**
 * Each name must exist both in the summary and in the counts of a landing page, as both are read
 * by it. A new pair adds a card and a column together. One text cell comes before these in a row,
 * hence figuresFrom is 1.
 */
const FIGURES = [
  ['sessions', 'admin.website.acquisition.entries'],
  ['arrivalSessions', 'admin.website.acquisition.arrivals'],
  ['registeredUsers', 'admin.website.acquisition.accounts'],
  ['activatedUsers', 'admin.website.acquisition.approved'],
] as const

/** Which pages bring people who stay. */
export function Acquisition({ windowDays: days, summary, byLandingPage, ...accounts }: Props) {
  const t = useText()
  return (
    <section className="grid gap-2">
      <SectionHeading level={3} title={t('admin.website.acquisition.title')} />
      <p className="text-muted">{t('admin.website.acquisition.description', { days })}</p>
      <div className="grid grid-cols-2 gap-3 @2xl:grid-cols-4">
        {FIGURES.map(([name, label]) => (
          <AdminStatCard key={name} label={t(label)} value={summary[name]} />
        ))}
      </div>
      <p className="text-xs text-muted">
        {t('admin.website.acquisition.maturity', {
          mature: formatNumber(summary.matureSessions),
          total: formatNumber(summary.sessions),
          days,
          forms: formatNumber(summary.registrationViewSessions),
        })}{' '}
        {t('admin.website.acquisition.activationNote')}
      </p>
      {byLandingPage.length > 0 ? (
        <FigureTable
          title={t('admin.website.acquisition.byPage')}
          columns={[t('admin.website.acquisition.page'), ...FIGURES.map(([, label]) => t(label))]}
          figuresFrom={1}
          rows={byLandingPage.map(({ path, locale, source, ...counts }) => ({
            id: [path, locale, source].join(' '),
            cells: [
              <TwoLines
                key="page"
                first={path}
                second={`${locale?.toUpperCase() ?? '—'} · ${sourceName(source, t)}`}
              />,
              ...FIGURES.map(([name]) => formatNumber(counts[name])),
            ],
          }))}
        />
      ) : (
        <Surface className="p-4 text-muted">{t('admin.website.acquisition.empty')}</Surface>
      )}
      <p className="text-xs text-muted">
        {t('admin.website.acquisition.unknown', {
          count: accounts.accountsWithoutSiteAttribution,
          total: formatNumber(accounts.accountsCreatedInPeriod),
        })}
      </p>
    </section>
  )
}
