import { getAdminSecurityStats } from '../../../api/admin.ts'
import type { AdminSecurityStats } from '../../../api/admin-records.ts'
import { useText } from '../../../core/i18n.ts'
import { hueStyle, type Hue } from '../../../ui/format/hues.ts'
import { formatNumber } from '../../../ui/format/number-format.ts'
import { SectionHeading } from '../../../ui/layout/SectionHeading.tsx'
import { Surface } from '../../../ui/Surface.tsx'
import { useAdminLoad } from '../data/use-admin-load.ts'
import { AdminTabPage } from '../kit/AdminTabPage.tsx'
import { formatAdminPercent } from '../kit/format.ts'
import { FigureTable } from './FigureTable.tsx'
import { Loaded } from './Loaded.tsx'

const TOKENS = [
  ['total', 'admin.security.tokenTotal', null],
  ['active', 'admin.security.tokenActive', 'emerald'],
  ['expired', 'admin.security.tokenExpired', 'amber'],
  ['revoked', 'admin.security.tokenRevoked', 'rose'],
  ['neverUsed', 'admin.security.tokenNeverUsed', 'slate'],
] as const satisfies readonly (readonly [string, string, Hue | null])[]

function TwoFactor({ adoptionRate, enabled, disabled }: AdminSecurityStats['twoFactor']) {
  const t = useText()
  return (
    <Surface className="grid gap-3 p-4">
      <h3 className="font-semibold">{t('admin.security.twoFactor')}</h3>
      <p className="flex items-baseline gap-2">
        <strong className="font-figure text-2xl font-bold">{formatAdminPercent(adoptionRate)}</strong>
        <span className="text-muted">{t('admin.security.adoption')}</span>
      </p>
      <span className="h-2 overflow-hidden rounded-full bg-hover">
        <i
          className="block h-full origin-left rounded-full bg-emerald transition-transform delay-100 duration-1000 ease-out motion-reduce:transition-none starting:scale-x-0"
          style={{ width: `${Math.min(adoptionRate, 100)}%` }}
        />
      </span>
      <p className="flex justify-between text-muted">
        <span>{t('admin.security.enabled', { count: enabled })}</span>
        <span>{t('admin.security.without2FA', { count: disabled })}</span>
      </p>
    </Surface>
  )
}

/** How well accounts and connections are protected. */
export default function AdminSecurityTab() {
  const t = useText()
  const load = useAdminLoad(['security'], getAdminSecurityStats, 'api.admin.fetchSecurityStatsError')
  return (
    <AdminTabPage>
      <Loaded load={load}>
        {({ twoFactor, apiTokens, consent }) => (
          <>
            <TwoFactor {...twoFactor} />
            <section className="grid gap-2">
              <SectionHeading level={3} title={t('admin.security.apiTokens')} />
              <dl className="grid grid-cols-2 gap-3 @sm:grid-cols-3 @2xl:grid-cols-5">
                {TOKENS.map(([name, label, hue]) => (
                  <Surface key={name} className="px-4 py-3">
                    <dt className="text-xs text-muted">{t(label)}</dt>
                    <dd
                      style={hue ? hueStyle(hue) : undefined}
                      className={`font-figure text-xl font-bold ${hue ? 'text-(--hue)' : ''}`}
                    >
                      {formatNumber(apiTokens[name])}
                    </dd>
                  </Surface>
                ))}
              </dl>
            </section>
            {consent.byType.length > 0 && (
              <FigureTable
                title={t('admin.security.consents')}
                columns={[t('admin.security.thType'), t('admin.security.thVersion'), t('admin.security.thAcceptances')]}
                rows={consent.byType.map(({ consentType, version, count }) => ({
                  id: `${consentType} ${version}`,
                  cells: [consentType, version, formatNumber(count)],
                }))}
              />
            )}
          </>
        )}
      </Loaded>
    </AdminTabPage>
  )
}
