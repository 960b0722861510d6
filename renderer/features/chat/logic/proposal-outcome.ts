/*
 * Reads the state of a proposal from a chat message and writes its outcome back. The readers look
 * in contentJson first, and id and status fall back to metadata. applyProposalOutcome updates both
 * places together, so either source gives the same answer afterwards, and it returns a new message
 * without altering the one passed in.
 */
import type { ChatMessage } from '../../../api/chat.ts'
import { readGeneratedMediaAssets, upsertGeneratedAsset, type GeneratedImageAsset } from './generated-images.ts'
import { fieldsIn, textIn } from './open-object.ts'

export type ProposalStatus = 'pending' | 'running' | 'approved' | 'rejected' | 'failed'

/**
 * Empty text counts as missing here, so an empty id in the proposal still lets the one in metadata
 * through.
 */
export const proposalIdOf = ({ contentJson, metadata }: Pick<ChatMessage, 'contentJson' | 'metadata'>) =>
  textIn(fieldsIn(fieldsIn(contentJson)['proposal'])['id']) ?? textIn(fieldsIn(metadata)['proposalId'])

/**
 * A message without any readable status reads as 'pending', even if it has no proposal at all.
 */
export const proposalStatusOf = ({ contentJson, metadata }: Pick<ChatMessage, 'contentJson' | 'metadata'>) =>
  textIn(fieldsIn(fieldsIn(contentJson)['proposal'])['status']) ??
  textIn(fieldsIn(metadata)['proposalStatus']) ??
  'pending'

export const toolIdOf = ({ contentJson }: Pick<ChatMessage, 'contentJson'>) =>
  textIn(fieldsIn(fieldsIn(contentJson)['proposal'])['toolId']) ?? ''

/** Writes into a message what has become of its proposal; any other message comes back as it is. */
export function applyProposalOutcome<Message extends ChatMessage>(
  message: Message,
  proposalId: string,
  status: ProposalStatus,
  { image, error }: { image?: GeneratedImageAsset | undefined; error?: string } = {},
): Message {
  // Returning the same object lets callers map over a whole list and keep the identity of
  // untouched messages.
  if (proposalIdOf(message) !== proposalId) return message
  const content = fieldsIn(message.contentJson)
  const known = readGeneratedMediaAssets(content)
  // Merging by id means that applying the same outcome twice does not list the picture twice.
  const images = image ? upsertGeneratedAsset(known, image) : known
  // An error that is not given leaves an earlier one in place, whereas an empty string overwrites
  // it. With no readable pictures the media keys are not written, so whatever the content held
  // there stays.
  return {
    ...message,
    contentJson: {
      ...content,
      proposal: { ...fieldsIn(content['proposal']), id: proposalId, status, ...(error !== undefined && { error }) },
      ...(images.length > 0 && { generatedMediaAssets: images }),
    },
    metadata: {
      ...fieldsIn(message.metadata),
      proposalStatus: status,
      ...(error !== undefined && { proposalError: error }),
      ...(images.length > 0 && { generatedMediaAssetIds: images.map(({ id }) => id) }),
    },
  }
}

/** An agent is at work on a picture that is not there yet. */
export const isImageGenerationPending = (message: ChatMessage) =>
  toolIdOf(message) === 'generate_image' &&
  ['running', 'approving', 'executing'].includes(proposalStatusOf(message)) &&
  readGeneratedMediaAssets(message.contentJson).length === 0
