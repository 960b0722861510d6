/*
 * Previews the message of a notification step together with its delivery. severityOf supplies
 * icon, hue and label for the frame. Below it come delivery errors, the template beside the
 * resolved message, unresolved variables, the mail and Discord versions, and the channels, green
 * if delivered and plain if skipped. Absent texts count as empty and their parts are left out.
 */
import { textFor, useText } from '../../../core/i18n.ts'
import { notificationSeverityStyle } from '../catalogue/severities.ts'
import type { Fields } from '../test-run/events.ts'
import { MissingVariables } from './ConditionEvaluationCard.tsx'
import { nonBlankStrings, textOf } from '../test-run/payload.ts'
import { channelsOf, deliveryErrorsOf, nameOfChannel } from './step-results.ts'
import { FaultText } from './ToolCallCard.tsx'
import { Chip, Chips, Part, Said, TraceBlock } from './TraceBlock.tsx'

/**
 * A missing or empty severity counts as info. One that has no style of its own takes the default
 * style and the label key of info, with its own text handed over as the fallback. Spreading the
 * style first lets the label set here win over one in the style.
 */
export const severityOf = (notification: Fields) => {
  const severity = textOf(notification['severity']) || 'info'
  const known = notificationSeverityStyle(severity)
  return {
    ...(known ?? notificationSeverityStyle()!),
    label: textFor(`pipelines.notifications.${known ? severity : 'info'}`, severity),
  }
}

/** The message of a step: as it was written, and as it went out. */
export function NotificationStepPreview({ notification }: { notification: Fields }) {
  const t = useText()
  const { icon, color: hue, label } = severityOf(notification)
  // Taken by position, so the names in the list must keep the order of the variables on the left.
  // The Discord text is shown only if it differs from the message, which avoids printing the same
  // words twice.
  const [template, message, subject, mail, discord] = [
    'template',
    'message',
    'emailSubject',
    'emailMessageContent',
    'discordMessageContent',
  ].map((name) => textOf(notification[name]))
  return (
    <TraceBlock
      hue={hue}
      icon={icon}
      title={t('pipelines.testRun.notificationPreview')}
      aside={<Chip hue={hue}>{label}</Chip>}
    >
      {deliveryErrorsOf(notification).map((error) => (
        <FaultText key={error}>{error}</FaultText>
      ))}
      {(template || message) && (
        <div className="grid grid-cols-[repeat(auto-fit,minmax(min(100%,14rem),1fr))] gap-3">
          {template && (
            <Part title={t('pipelines.testRun.templateRaw')}>
              <Said className="text-muted">{template}</Said>
            </Part>
          )}
          {message && (
            <Part title={t('pipelines.testRun.templateResolved')}>
              <Said>{message}</Said>
            </Part>
          )}
        </div>
      )}
      <MissingVariables names={nonBlankStrings(notification['missingVariables'])} />
      {(subject || mail) && (
        <div>
          {subject && <b className="font-semibold">{subject}</b>}
          <Said>{mail}</Said>
        </div>
      )}
      {discord && discord !== message && <Said>{discord}</Said>}
      <Chips>
        {channelsOf(notification['deliveredChannels']).map((channel) => (
          <Chip key={channel} hue="emerald">
            {nameOfChannel(channel)}
          </Chip>
        ))}
        {channelsOf(notification['skippedChannels']).map((channel) => (
          <Chip key={channel}>{nameOfChannel(channel)}</Chip>
        ))}
      </Chips>
    </TraceBlock>
  )
}
