/*
 * Draws the fields of one channel inside a card. `ChannelSection` looks up the section and icon by
 * the channel's key and passes the draft and `edit` on. The sections hold no state: each keystroke
 * becomes an updater that copies the path down to the changed language and leaves the rest of the
 * draft as it was. Mail and announcement share the fields for their button.
 */
import type { CommsChannel } from '../../../../api/admin-communications.ts'
import { useText } from '../../../../core/i18n.ts'
import { Input } from '../../../../ui/Input.tsx'
import type { EditCampaign } from '../data/use-campaign-draft.ts'
import type { CampaignDraft } from '../logic/campaign-draft.ts'
import { CHANNEL_ICONS } from '../channel-icons.ts'
import { BilingualField, type SetText } from './BilingualField.tsx'
import { ComposerCard } from './ComposerCard.tsx'
import { XSection } from './XSection.tsx'

interface Props {
  draft: CampaignDraft
  edit: EditCampaign
}

/**
 * The two channels whose part of the draft has `ctaLabel` and `ctaUrl`. `ButtonFields` reads and
 * writes them by key, so any channel added here needs both.
 */
type WithButton = 'email' | 'announcement'

/** The button below the text, in a mail and in the program. */
function ButtonFields({ channel, draft, edit }: Props & { channel: WithButton }) {
  const t = useText()
  // For display only. The updaters below start from `now`, because this render's draft may be
  // older than the last edit.
  const { ctaLabel, ctaUrl } = draft[channel]
  return (
    <>
      <BilingualField
        labels={[t('admin.communications.composer.ctaLabelFr'), t('admin.communications.composer.ctaLabelEn')]}
        value={ctaLabel}
        onChange={(language, text) =>
          edit((now) => ({
            ...now,
            [channel]: { ...now[channel], ctaLabel: { ...now[channel].ctaLabel, [language]: text } },
          }))
        }
      />
      <Input
        inputMode="url"
        label={t('admin.communications.composer.ctaUrl')}
        placeholder="https://"
        value={ctaUrl}
        onChange={({ currentTarget: { value } }) =>
          edit((now) => ({ ...now, [channel]: { ...now[channel], ctaUrl: value } }))
        }
      />
    </>
  )
}

/**
 * Subject and preheader are single lines, and only the body takes images.
 */
function EmailSection({ draft, edit }: Props) {
  const t = useText()
  const { subject, preheader, body } = draft.email
  // Takes the field first and returns the handler for its two languages. `set('subject')('en',
  // 'Hello')` copies the draft, its `email` and the `subject`, then replaces only `en`; the French
  // subject, the preheader and the body stay the same objects or strings. Leaving out one of the
  // spreads would drop the neighbours at that level.
  const set =
    (field: 'subject' | 'preheader' | 'body'): SetText =>
    (language, text) =>
      edit((now) => ({ ...now, email: { ...now.email, [field]: { ...now.email[field], [language]: text } } }))
  return (
    <>
      <BilingualField
        labels={[t('admin.communications.composer.subjectFr'), t('admin.communications.composer.subject')]}
        value={subject}
        onChange={set('subject')}
      />
      <BilingualField
        labels={[t('admin.communications.composer.preheaderFr'), t('admin.communications.composer.preheaderEn')]}
        value={preheader}
        onChange={set('preheader')}
      />
      <BilingualField
        kind="text with images"
        rows={6}
        labels={[t('admin.communications.composer.bodyFr'), t('admin.communications.composer.body')]}
        value={body}
        onChange={set('body')}
      />
      <ButtonFields channel="email" draft={draft} edit={edit} />
    </>
  )
}

/**
 * The text lies directly under `discord` with no fields in between, so one spread fewer is needed
 * than in the mail. It takes plain text without the image button.
 */
function DiscordSection({ draft, edit }: Props) {
  const t = useText()
  return (
    <BilingualField
      kind="text"
      labels={[t('admin.communications.composer.discordFr'), t('admin.communications.composer.discordEn')]}
      value={draft.discord}
      onChange={(language, text) => edit((now) => ({ ...now, discord: { ...now.discord, [language]: text } }))}
    />
  )
}

/**
 * Built like the mail section, with a title in place of subject and preheader.
 */
function AnnouncementSection({ draft, edit }: Props) {
  const t = useText()
  const { title, body } = draft.announcement
  // Same scheme as in `EmailSection`, one level below `announcement`: `set('title')('fr', text)`
  // leaves the English title and both bodies alone.
  const set =
    (field: 'title' | 'body'): SetText =>
    (language, text) =>
      edit((now) => ({
        ...now,
        announcement: { ...now.announcement, [field]: { ...now.announcement[field], [language]: text } },
      }))
  return (
    <>
      <BilingualField
        labels={[
          t('admin.communications.composer.announcementTitleFr'),
          t('admin.communications.composer.announcementTitleEn'),
        ]}
        value={title}
        onChange={set('title')}
      />
      <BilingualField
        kind="text with images"
        labels={[
          t('admin.communications.composer.announcementBodyFr'),
          t('admin.communications.composer.announcementBodyEn'),
        ]}
        value={body}
        onChange={set('body')}
      />
      <ButtonFields channel="announcement" draft={draft} edit={edit} />
    </>
  )
}

/**
 * Must have an entry for each channel, as must `CHANNEL_ICONS`, since the lookup below has no
 * fallback. Each section has to get by with `draft` and `edit`.
 */
const SECTIONS = { email: EmailSection, x: XSection, discord: DiscordSection, announcement: AnnouncementSection }

/** What one channel sends. */
export function ChannelSection({ channel, ...props }: Props & { channel: CommsChannel }) {
  const t = useText()
  // The capital letters matter: JSX would take a lower-case name for an HTML element instead of
  // the component held in the variable.
  const [Section, Icon] = [SECTIONS[channel], CHANNEL_ICONS[channel]]
  return (
    <ComposerCard title={t(`admin.communications.composer.${channel}`)} icon={<Icon aria-hidden />}>
      <Section {...props} />
    </ComposerCard>
  )
}
