/*
 * Lets somebody choose a notification's severity, write its message and pick its channels, and
 * shows a preview of the result below. Each control sends just its own field through `update`, and
 * the preview is drawn from the same `step`, so it follows once the host passes the changed step
 * back in.
 */
import type { NotificationStep } from '../../../../api/pipeline-steps.ts'
import { useText } from '../../../../core/i18n.ts'
import { hueStyle } from '../../../../ui/format/hues.ts'
import { NOTIFICATION_SEVERITIES, notificationSeverityStyle, type Severity } from '../../catalogue/severities.ts'
import { ChoiceCards } from '../../fields/ChoiceCards.tsx'
import { TemplateTextField } from '../../fields/TemplateField.tsx'
import { NotificationChannelCards } from './NotificationChannelCards.tsx'
import type { SettingsProps } from './props.ts'

/**
 * The key order of the table is the order of the severity cards.
 */
const SEVERITIES = Object.keys(NOTIFICATION_SEVERITIES) as Severity[]

export function NotificationStepSettings(props: SettingsProps<NotificationStep>) {
  const { step, host, update } = props
  const t = useText()
  // These defaults are for display: a missing severity is shown as `info`, but nothing is written
  // to the step until somebody changes a field.
  const { severity = 'info', message = '' } = step
  // A stored severity that isn't in the table would leave the preview without icon and colour, so
  // it is drawn as `info`. The preview's caption makes the same choice with its `in` test.
  const style = notificationSeverityStyle(severity) ?? NOTIFICATION_SEVERITIES.info
  // Trimming affects the preview alone: a message of three spaces shows the fallback text, while
  // the step keeps the spaces as typed.
  return (
    <>
      <ChoiceCards
        label={t('pipelines.stepLabels.severity')}
        columns={2}
        value={severity}
        cards={SEVERITIES.map((value) => {
          const { icon: Icon, color } = NOTIFICATION_SEVERITIES[value]
          return { value, label: t(`pipelines.notifications.${value}`), icon: <Icon aria-hidden />, hue: color }
        })}
        onChange={(chosen) => update({ severity: chosen })}
      />
      <TemplateTextField
        label={t('pipelines.stepLabels.message')}
        placeholder={t('pipelines.notifications.previewPlaceholder')}
        steps={host.steps}
        value={message}
        onChange={(next) => update({ message: next })}
      />
      <NotificationChannelCards {...props} />
      <div className="grid gap-1.5">
        <p className="text-xs leading-4 font-semibold text-muted">{t('pipelines.notifications.previewTitle')}</p>
        <div
          style={hueStyle(style.color)}
          className="flex gap-2.5 rounded-lg border border-(--hue)/30 bg-(--hue)/10 px-3 py-2.5"
        >
          <style.icon size={16} aria-hidden className="mt-px shrink-0 text-(--hue)" />
          <div className="min-w-0">
            <p className="text-2xs leading-4 font-semibold text-muted uppercase">
              {t(`pipelines.notifications.${severity in NOTIFICATION_SEVERITIES ? severity : 'info'}`)}
            </p>
            <p className="whitespace-pre-wrap wrap-anywhere">
              {message.trim() || t('pipelines.notifications.previewFallback')}
            </p>
          </div>
        </div>
      </div>
    </>
  )
}
