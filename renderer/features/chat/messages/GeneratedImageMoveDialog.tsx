/*
 * Lets the user file a generated picture under a project, a card, both or neither. The fields
 * start from the place stored in the media library, or from the message's copy as long as that is
 * not available, and a user's choice overrides both. Saving updates the asset on the server first,
 * then rewrites the picture in the held messages of the conversation, so that they show the new
 * place without being fetched again.
 */
import { useQuery, useQueryClient } from '@tanstack/react-query'
import { useEffect, useEffectEvent, useState } from 'react'
import { listMediaAssets, updateMediaAsset } from '../../../api/media.ts'
import { useReferenceMentionData } from '../../../contexts/mention-data.ts'
import { useText } from '../../../core/i18n.ts'
import { Button } from '../../../ui/Button.tsx'
import { useSubmission } from '../../../ui/forms/useSubmission.ts'
import { Modal } from '../../../ui/Modal.tsx'
import { SelectField } from '../../../ui/select/SelectField.tsx'
import { Spinner } from '../../../ui/Spinner.tsx'
import type { Chat } from '../contract.ts'
import { messagesOf } from '../data/messages.ts'
import {
  toGeneratedAsset,
  readGeneratedMediaAssets,
  upsertGeneratedAsset,
  type GeneratedImageAsset,
} from '../logic/generated-images.ts'

interface Props {
  chat: Chat
  conversationId: string
  image: GeneratedImageAsset
  onClose(): void
}

/** Files a picture under a project and a card. */
export function GeneratedImageMoveDialog({ chat, conversationId, image, onClose }: Props) {
  const t = useText()
  const queries = useQueryClient()
  const { orgSlug, wsSlug } = chat.place
  const { data, load } = useReferenceMentionData({ orgSlug, wsSlug })
  // The message keeps the place that the picture had when it was made.
  const stored = useQuery({
    queryKey: ['chat-picture', orgSlug, wsSlug, image.id],
    // The search goes by title, which several pictures can share, so the id decides. Null stands
    // for not found because a query function may not return undefined. With gcTime at 0 the answer
    // is dropped once the dialog is gone, and the next opening asks anew.
    queryFn: async () => {
      const found = await listMediaAssets(orgSlug, wsSlug, { q: image.title })
      return found.find(({ id }) => id === image.id) ?? null
    },
    gcTime: 0,
  })
  const { projectId: storedProject, cardId: storedCard } = stored.data ?? image
  // Undefined until the user changes a field. That keeps the save button disabled, and a stored
  // place that arrives late can't overwrite a choice already made.
  const [chosen, setChosen] = useState<{ projectId: string; cardId: string }>()
  // The select fields use the empty string for no project and no card; move turns it back into
  // null.
  const { projectId, cardId } = chosen ?? { projectId: storedProject ?? '', cardId: storedCard ?? '' }
  const [error, setError] = useState<string>()
  const title = t('appChat.generatedImageMoveTitle')
  const { isBusy, submit } = useSubmission(true, 'api.mediaAssets.updateError', title, { onError: setError })
  // As an effect event it reaches the current load while the effect below keeps its empty
  // dependencies and runs on mount only.
  const read = useEffectEvent(() => void load('#'))
  useEffect(() => read(), [])

  const { projects = [], tasks = [] } = data
  // Without a project the cards of all projects are offered.
  const cards = tasks.filter((card) => !projectId || card.projectId === projectId)
  const chooseProject = (id: string) => {
    setError(undefined)
    // A card stays only if it belongs to the new project: with a card of project A, choosing B
    // clears it. Choosing no project keeps the card.
    const keepsCard = !id || tasks.find((card) => card.id === cardId)?.projectId === id
    setChosen({ projectId: id, cardId: keepsCard ? cardId : '' })
  }
  const chooseCard = (id: string) => {
    setError(undefined)
    const card = tasks.find((one) => one.id === id)
    // A card brings its own project along, so the two fields agree. A card without one, or the
    // empty choice, leaves the project as it was.
    setChosen({ projectId: card?.projectId ?? projectId, cardId: id })
  }
  async function move() {
    const changes = { projectId: projectId || null, cardId: cardId || null }
    // If the update fails, this throws before any held message is touched.
    const moved = toGeneratedAsset(await updateMediaAsset(orgSlug, wsSlug, image.id, changes))
    messagesOf(queries, chat.place, conversationId).change((held) => ({
      ...held,
      messages: held.messages.map((message) => {
        const images = readGeneratedMediaAssets(message.contentJson)
        // Messages without this picture keep their identity, so whatever compares them by
        // reference sees no change.
        if (!images.some(({ id }) => id === moved.id)) return message
        return {
          ...message,
          contentJson: { ...message.contentJson, generatedMediaAssets: upsertGeneratedAsset(images, moved) },
        }
      }),
    }))
  }
  const save = () => {
    setError(undefined)
    void submit(move, onClose)
  }

  return (
    <Modal
      isOpen
      title={title}
      onClose={onClose}
      footer={
        <div className="flex justify-end gap-2">
          <Button variant="secondary" onClick={onClose}>
            {t('common.cancel')}
          </Button>
          <Button aria-busy={isBusy || undefined} disabled={isBusy || !chosen} onClick={save}>
            {isBusy && <Spinner />}
            {t('appChat.generatedImageMoveSave')}
          </Button>
        </div>
      }
    >
      <div className="grid gap-4">
        <p className="truncate text-muted">{image.title}</p>
        <SelectField
          label={t('appChat.generatedImageMoveProject')}
          value={projectId}
          onChange={chooseProject}
          options={[
            { value: '', label: t('appChat.generatedImageMoveWorkspace') },
            ...projects.map(({ id, name }) => ({ value: id, label: name })),
          ]}
        />
        <SelectField
          label={t('appChat.generatedImageMoveCard')}
          value={cardId}
          onChange={chooseCard}
          options={[
            { value: '', label: t('appChat.generatedImageMoveNoCard') },
            ...cards.map(({ id, number, title }) => ({ value: id, label: number ? `#${number} ${title}` : title })),
          ]}
        />
        {error && (
          <p role="alert" className="text-xs text-error">
            {error}
          </p>
        )}
      </div>
    </Modal>
  )
}
