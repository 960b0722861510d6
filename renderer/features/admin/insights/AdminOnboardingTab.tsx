import { useState } from 'react'
import { getAdminOnboardingFunnel } from '../../../api/admin.ts'
import type { AdminOnboardingFunnel } from '../../../api/admin-records.ts'
import { useText } from '../../../core/i18n.ts'
import type { TextKey } from '../../../core/texts.ts'
import { FoldMark } from '../../../ui/FoldMark.tsx'
import { formatNumber } from '../../../ui/format/number-format.ts'
import { SectionHeading } from '../../../ui/layout/SectionHeading.tsx'
import { UserAvatar } from '../../../ui/people/UserAvatar.tsx'
import { Surface } from '../../../ui/Surface.tsx'
import { useAdminLoad } from '../data/use-admin-load.ts'
import { AdminFunnel } from '../kit/AdminFunnel.tsx'
import { AdminTabPage } from '../kit/AdminTabPage.tsx'
import { formatAdminDate } from '../kit/format.ts'
import { Loaded } from './Loaded.tsx'

const STEPS: Record<string, TextKey> = {
  signed_up: 'admin.onboarding.stepSignedUp',
  email_verified: 'admin.onboarding.stepEmailVerified',
  terms_accepted: 'admin.onboarding.stepTermsAccepted',
  onboarding_completed: 'admin.onboarding.stepOnboardingCompleted',
  first_project: 'admin.onboarding.stepFirstProject',
  first_card: 'admin.onboarding.stepFirstCard',
  first_ai: 'admin.onboarding.stepFirstAi',
}

type Group = AdminOnboardingFunnel['stuckUsers'][number]

function useStepName() {
  const t = useText()
  return (step: string) => (Object.hasOwn(STEPS, step) ? t(STEPS[step]!) : step)
}

function StuckGroup({ step, count, users }: Group) {
  const nameOf = useStepName()
  const [isOpen, setOpen] = useState(false)
  return (
    <Surface className="overflow-hidden">
      <button
        type="button"
        aria-expanded={isOpen}
        className="flex min-h-11 w-full items-center gap-3 px-4 py-2 text-left -outline-offset-2 transition hover:bg-hover"
        onClick={() => setOpen(!isOpen)}
      >
        <span className="min-w-0 flex-1 truncate font-medium">{nameOf(step)}</span>
        <span className="text-muted tabular-nums">{formatNumber(count)}</span>
        <FoldMark isOpen={isOpen} />
      </button>
      {isOpen && (
        <ul className="border-t border-line py-1">
          {users.map(({ id, name, email, createdAt }) => (
            <li key={id} className="flex min-h-11 items-center gap-3 px-4 py-1.5 leading-4.5">
              <UserAvatar seed={id} name={name} email={email} size="lg" />
              <span className="min-w-0 flex-1">
                <span className="block truncate">{name || email}</span>
                {name && <span className="block truncate text-xs text-muted">{email}</span>}
              </span>
              <span className="shrink-0 text-xs text-muted tabular-nums">{formatAdminDate(createdAt)}</span>
            </li>
          ))}
        </ul>
      )}
    </Surface>
  )
}

/** How far new people get, and who is held up where. */
export default function AdminOnboardingTab() {
  const t = useText()
  const nameOf = useStepName()
  const load = useAdminLoad(['onboarding'], () => getAdminOnboardingFunnel(), 'api.admin.fetchOnboardingFunnelError')
  return (
    <AdminTabPage>
      <Loaded load={load}>
        {({ funnel, stuckUsers }) => {
          const groups = stuckUsers.filter(({ count }) => count > 0)
          const total = groups.reduce((sum, { count }) => sum + count, 0)
          return (
            <>
              <div className="grid gap-2">
                <AdminFunnel
                  title={t('admin.onboarding.funnelTitle')}
                  sequential={false}
                  steps={funnel.map(({ step, ...figures }) => ({ name: nameOf(step), ...figures }))}
                />
                <p className="text-xs text-muted">{t('admin.onboarding.evidenceHint')}</p>
              </div>
              {groups.length > 0 && (
                <section className="grid gap-2">
                  <SectionHeading level={3} title={t('admin.onboarding.stuckUsers')} count={formatNumber(total)} />
                  {groups.map((group) => (
                    <StuckGroup key={group.step} {...group} />
                  ))}
                </section>
              )}
            </>
          )
        }}
      </Loaded>
    </AdminTabPage>
  )
}
