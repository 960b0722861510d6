/*
 * Holds the whole editing screen of one campaign and joins its parts through one draft. The
 * sections change that draft through `edit`, and the header and dialogs save, schedule or send it
 * through `actions`. State that several parts need lives here: the open question, the audience
 * count and whether the audience field is wrong. Leaving with unsaved changes asks first, while
 * sending opens a dialog that shows the audience before anything goes out.
 */
import { useState } from 'react'
import type { CommunicationCampaign } from '../../../../api/admin-communications.ts'
import { useText } from '../../../../core/i18n.ts'
import { useStore } from '../../../../core/store.ts'
import { Button } from '../../../../ui/Button.tsx'
import { TextDifferences } from '../../../../ui/compare/TextDifferences.tsx'
import { ConfirmDialog } from '../../../../ui/ConfirmDialog.tsx'
import { readable } from '../../../../ui/forms/overtaken.ts'
import { Input } from '../../../../ui/Input.tsx'
import { Callout } from '../../../../ui/layout/Callout.tsx'
import { ScrollArea } from '../../../../ui/layout/ScrollArea.tsx'
import { Toggle } from '../../../../ui/Toggle.tsx'
import { useAudienceCount } from '../data/use-audience-count.ts'
import { useCampaignActions, useFailureNotice } from '../data/use-campaign-actions.ts'
import { useCampaignDraft } from '../data/use-campaign-draft.ts'
import { imagesOnTheirWay } from '../data/use-image-upload.ts'
import { channelsOf, COMMS_CHANNELS } from '../logic/campaign-draft.ts'
import { AudienceSection } from './AudienceSection.tsx'
import { ChannelSection } from './ChannelSections.tsx'
import { ComposerCard } from './ComposerCard.tsx'
import { ComposerHeader } from './ComposerHeader.tsx'
import { ScheduleSection } from './ScheduleSection.tsx'
import { SendDialog } from './SendDialog.tsx'

/** The words of a campaign, without whom and when they reach. */
const WRITTEN = ['title', 'email', 'x', 'discord', 'announcement'] as const

interface Props {
  /** Null for a new one. */
  campaign: CommunicationCampaign | null
  /**
   * Called for an unchanged draft at once, otherwise after the question about leaving. It is also
   * handed to the actions, so leaving needn't come from a click on the arrow.
   */
  onBack(): void
  /** Something of it may have reached the cloud. */
  onSaved(): void
}

/** Where a campaign is written, tried out, sent and scheduled. */
export function CampaignComposer({ campaign, onBack, onSaved }: Props) {
  const t = useText()
  // The single source of the draft for all parts below. It also knows the stored version, which
  // the warning about an outdated draft compares with the words written here.
  const text = useCampaignDraft(campaign)
  const { draft, edit, isDirty } = text
  // Kept here rather than in the audience section, because the actions must know of it as well:
  // the draft alone still holds the last good number and wouldn't show that the field is wrong.
  const [isAudienceWrong, setAudienceWrong] = useState(false)
  // One state for both dialogs, so they can't be open together.
  const [question, setQuestion] = useState<'send' | 'leave' | null>(null)
  const tellFailure = useFailureNotice()
  // Shared by the audience section and the send dialog, so a count made in one is there in the
  // other.
  const audience = useAudienceCount(draft, tellFailure)
  const actions = useCampaignActions(text, { isAudienceWrong, onSaved, onBack })
  // Read from a shared store and not from one field, because several image fields can upload at
  // the same time. A draft saved before they finish would lack the images still to be inserted.
  const isUploading = useStore(imagesOnTheirWay) > 0
  const channels = channelsOf(draft)
  // Locks saving, scheduling and sending alike, and also the save button in the question about
  // leaving. With no channel switched on, `channels` is empty and the draft can't be saved even if
  // it has a title.
  const isLocked = actions.isSaving || isUploading || !channels.length
  // While it is saved there is nothing to ask: the words stay on this computer until the cloud has them.
  const leave = () => (isDirty && !actions.isSaving ? setQuestion('leave') : onBack())
  // Also runs through `finally` after a save or a send, so the dialog goes away whether or not
  // that succeeded.
  const close = () => setQuestion(null)
  return (
    <>
      <ComposerHeader
        draft={draft}
        isNew={text.campaignId === null}
        actions={actions}
        isLocked={isLocked}
        onBack={leave}
        onSend={() => setQuestion('send')}
      />
      <ScrollArea place={`admin campaign ${text.origin}`}>
        <div className="mx-auto grid w-full max-w-350 items-start gap-4 p-4 xl:grid-cols-[minmax(0,1fr)_18rem]">
          <div className="grid gap-4">
            {text.isOutdated && (
              <Callout
                tone="warning"
                action={
                  <Button variant="secondary" size="sm" onClick={text.takeStored}>
                    {t('admin.communications.composer.takeStored')}
                  </Button>
                }
              >
                {t('admin.communications.composer.outdated')}
                <TextDifferences
                  texts={WRITTEN.map((part) => ({
                    mine: readable(draft[part]),
                    theirs: readable(text.stored[part]),
                    isPlain: true,
                  }))}
                />
              </Callout>
            )}
            <Input
              autoFocus={campaign === null}
              label={t('admin.communications.composer.titleLabel')}
              value={draft.title}
              onChange={({ currentTarget: { value } }) => edit((now) => ({ ...now, title: value }))}
            />
            <ComposerCard
              title={t('admin.communications.composer.channels')}
              hint={t('admin.communications.composer.channelsHint')}
            >
              <div className="flex flex-wrap gap-x-6 gap-y-3">
                {COMMS_CHANNELS.map((channel) => (
                  <Toggle
                    key={channel}
                    hasMark
                    label={t(`admin.communications.composer.${channel}`)}
                    checked={draft.isOn[channel]}
                    onChange={(isOn) => edit((now) => ({ ...now, isOn: { ...now.isOn, [channel]: isOn } }))}
                  />
                ))}
              </div>
              {draft.isOn.x && draft.isOn.discord && (
                <p className="text-xs leading-4.5 text-muted">{t('admin.communications.composer.xDiscordHint')}</p>
              )}
            </ComposerCard>
            {channels.map((channel) => (
              <ChannelSection key={channel} channel={channel} draft={draft} edit={edit} />
            ))}
          </div>
          <div className="grid gap-4">
            {draft.isOn.email && (
              <AudienceSection
                draft={draft}
                edit={edit}
                audience={audience}
                isWrong={isAudienceWrong}
                onWrong={setAudienceWrong}
              />
            )}
            <ScheduleSection draft={draft} edit={edit} />
          </div>
        </div>
      </ScrollArea>
      <SendDialog
        isOpen={question === 'send'}
        draft={draft}
        audience={audience}
        isSaving={actions.isSaving}
        onConfirm={() => actions.carry('send').finally(close)}
        onClose={close}
      />
      <ConfirmDialog
        isOpen={question === 'leave'}
        title={t('admin.communications.composer.leaveTitle')}
        message={t('admin.communications.composer.leaveMessage')}
        confirmLabel={t('common.save')}
        cancelLabel={t('admin.communications.composer.leaveDiscard')}
        confirmDisabled={isLocked}
        onConfirm={() => actions.carry('draft').finally(close)}
        onCancel={() => {
          // The second button of this dialog throws the changes away, whereas dismissing the
          // dialog only closes it and keeps the draft. The draft is discarded before going back,
          // so the kept text isn't offered again as unsaved.
          text.discard()
          close()
          onBack()
        }}
        onDismiss={close}
      />
    </>
  )
}
