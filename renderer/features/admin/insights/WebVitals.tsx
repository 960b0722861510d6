import type { AdminSiteStats } from '../../../api/admin-records.ts'
import { textFor, useText } from '../../../core/i18n.ts'
import { SectionHeading } from '../../../ui/layout/SectionHeading.tsx'
import { Surface } from '../../../ui/Surface.tsx'
import { AdminLeaderboard } from '../kit/AdminLeaderboard.tsx'
import { AdminStatCard } from '../kit/AdminStatCard.tsx'
import { formatShift, formatVital } from './figures.ts'

/** How quickly the website's pages stand, for three visitors in four. */
export function WebVitals({ legacySamples = 0, summary, byPath }: AdminSiteStats['webVitals']) {
  const t = useText()
  const { samples, lcpP75, inpP75, clsP75, ttfbP75, fcpP75 } = summary
  return (
    <section className="grid gap-2">
      <SectionHeading level={3} title={t('admin.website.vitalsTitle')} />
      <p className="text-muted">
        {t('admin.website.vitalsSubtitle')}
        {samples > 0 && ` ${t('admin.website.vitalsSampleCount', { count: samples })}`}
        {legacySamples > 0 && ` ${t('admin.website.vitalsLegacy', { count: legacySamples })}`}
      </p>
      {samples > 0 ? (
        <>
          <div className="grid grid-cols-2 gap-3 @sm:grid-cols-3 @2xl:grid-cols-5">
            <AdminStatCard label={t('admin.website.vitalsLcp')} value={formatVital(lcpP75)} />
            <AdminStatCard label={t('admin.website.vitalsInp')} value={formatVital(inpP75)} />
            <AdminStatCard label={t('admin.website.vitalsCls')} value={formatShift(clsP75)} />
            <AdminStatCard label={t('admin.website.vitalsTtfb')} value={formatVital(ttfbP75)} />
            <AdminStatCard label={t('admin.website.vitalsFcp')} value={formatVital(fcpP75)} />
          </div>
          <AdminLeaderboard
            title={t('admin.website.vitalsByPage')}
            valueLabel={t('admin.website.vitalsMs')}
            entries={byPath.flatMap(({ path, locale, deviceType, samples: count, lcpP75: value }) =>
              value === null
                ? []
                : [
                    {
                      label: path,
                      sublabel: [
                        locale?.toUpperCase() ?? '—',
                        ...(deviceType ? [textFor(`admin.website.device.${deviceType}`, deviceType)] : []),
                        t('admin.website.vitalsSampleCount', { count }),
                      ].join(' · '),
                      value,
                    },
                  ],
            )}
          />
        </>
      ) : (
        <Surface className="p-4 text-muted">{t('admin.website.vitalsEmpty')}</Surface>
      )}
    </section>
  )
}
