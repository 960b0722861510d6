/*
 * Shows a guide's choices as chips and carries out the one pressed. A chip's id is `choice:` plus
 * the choice's id, and `pick` finds the choice by building the same string. Depending on choice
 * and flow, the press creates the described project, hands over to `createProject`, or goes on to
 * the guide's next turn.
 */
import type { ChatMessage } from '../../../../api/chat.ts'
import type { Chat } from '../../contract.ts'
import { LAUNCH_WIZARD } from '../logic/guide-flows.ts'
import type { PellGuideMessageMetadata } from '../logic/guide-turn.ts'
import { PellChipRow } from '../PellChipRow.tsx'
import { usePellActions } from '../usePellActions.ts'
import { createGuidedProject, selectPellGuideChoice } from './guide.ts'

interface Props {
  chat: Chat
  message: ChatMessage
  state: PellGuideMessageMetadata
  disabled: boolean
}

/** The answers to a question of a guide. */
export function PellGuideChoices({ chat, message, state, disabled }: Props) {
  const { createProject, go } = usePellActions(chat)
  const pick = (chipId: string) => {
    const choice = state.choices.find(({ id }) => chipId === `choice:${id}`)
    if (!choice) return
    // Has to come before the check of the flow, or this choice would end in `createProject`
    // whenever the flow is `create_first_project`.
    if (choice.id === LAUNCH_WIZARD) {
      const { orgSlug, wsSlug } = chat.place
      // Pressing again after success leads to the same project, because `createGuidedProject`
      // remembers its id by message.
      return void createGuidedProject(chat, { message, state, choice }, (id) =>
        go(`/o/${orgSlug}/w/${wsSlug}/projects/${id}?setup=ai`),
      )
    }
    if (state.flow === 'create_first_project') return createProject()
    void selectPellGuideChoice(chat, { message, state, choice })
  }
  return (
    <PellChipRow
      chips={state.choices.map(({ id, labelKey }) => ({
        id: `choice:${id}`,
        kind: id === LAUNCH_WIZARD ? 'action' : 'reply',
        labelKey,
      }))}
      place={chat.place}
      disabled={disabled}
      onAction={(_, { id }) => pick(id)}
      onReply={(_, { id }) => pick(id)}
    />
  )
}
