/*
 * Shows one decision and lets those who may manage change its status. The decision comes in as a
 * prop and no copy is kept: a choice goes out through the shared actions, and the panel shows the
 * new status when the dashboard hands down a changed record. One table of statuses feeds both the
 * mark in the header and the buttons.
 */
import { CircleCheck, CircleDashed, CircleX, History } from 'lucide-react'
import type { PilotageDecision } from '../../../api/pilotage-records.ts'
import { useText } from '../../../core/i18n.ts'
import { formatDateTime } from '../../../ui/format/date-format.ts'
import { hueStyle } from '../../../ui/format/hues.ts'
import { Property, PropertyList } from '../../../ui/layout/PropertyList.tsx'
import { SectionHeading } from '../../../ui/layout/SectionHeading.tsx'
import { quietly } from '../data/panel-actions.ts'
import { useInHomePanels } from './home-panels.ts'
import { PanelMark } from './PanelMark.tsx'
import { StatusChoice } from './StatusChoice.tsx'

/**
 * The order here is the order of the buttons, and the first entry is also the look of a status
 * that the table doesn't know. The names are part of the translation keys, so a new status needs a
 * text under cockpit.decisionStatus as well.
 */
const DECISION_STATUSES = [
  { status: 'proposed', hue: 'amber', Icon: CircleDashed },
  { status: 'validated', hue: 'emerald', Icon: CircleCheck },
  { status: 'rejected', hue: 'rose', Icon: CircleX },
  { status: 'superseded', hue: 'slate', Icon: History },
] as const

/** One decision: what it changes, who made it, and how it stands. */
export function DecisionDetailPanel({ decision }: { decision: PilotageDecision }) {
  const t = useText()
  const { canManage, actions } = useInHomePanels()
  const { id, title, impact, status, decidedBy, decidedAt, createdAt } = decision
  // An unknown status borrows the icon and hue of 'proposed' so that the header can still be
  // drawn. The text beside it and the pressed button go by the real status, so in that case no
  // button is pressed.
  const { Icon, hue } = DECISION_STATUSES.find((one) => one.status === status) ?? DECISION_STATUSES[0]
  // Without the right to manage, onChoose is undefined, which disables the buttons but leaves the
  // current status visible. The row on who decided appears if either the person or the time is
  // known, and leaves out the one that is missing; the creation time is shown in any case.
  return (
    <div className="grid gap-5">
      <header className="flex items-start gap-3" style={hueStyle(hue)}>
        <PanelMark icon={Icon} hue={hue} />
        <div className="min-w-0">
          <p className="text-md leading-5 font-semibold wrap-anywhere">{title}</p>
          <p className="mt-1 text-muted">
            {t('cockpit.decisionDetail.currentStatus')}{' '}
            <span className="text-(--hue)">{t(`cockpit.decisionStatus.${status}`)}</span>
          </p>
        </div>
      </header>
      {impact && (
        <section>
          <SectionHeading level={3} title={t('cockpit.decisionDetail.impact')} />
          <p className="leading-5 wrap-anywhere whitespace-pre-line">{impact}</p>
        </section>
      )}
      <section className="grid gap-1">
        <SectionHeading level={3} title={t('cockpit.decisionDetail.status')} />
        <StatusChoice
          label={t('cockpit.decisionDetail.status')}
          current={status}
          options={DECISION_STATUSES.map((one) => ({
            status: one.status,
            hue: one.hue,
            label: t(`cockpit.decisionStatus.${one.status}`),
            icon: <one.Icon aria-hidden />,
          }))}
          onChoose={canManage ? (next) => quietly(actions.decide(id, next)) : undefined}
        />
      </section>
      <PropertyList>
        {(decidedBy ?? decidedAt) && (
          <Property label={t('cockpit.decisionDetail.decidedBy')}>
            {decidedBy?.name}
            {decidedAt && <span className="text-muted">{formatDateTime(decidedAt)}</span>}
          </Property>
        )}
        <Property label={t('cockpit.decisionDetail.createdAt')}>{formatDateTime(createdAt)}</Property>
      </PropertyList>
    </div>
  )
}
