import { QueryClient, QueryClientProvider } from '@tanstack/react-query'
import { fireEvent, render, screen, waitFor } from '@testing-library/react'
import { expect, it, vi } from 'vitest'
import * as api from '../../../api/meetings.ts'
import { NotificationProvider } from '../../../contexts/notifications.tsx'
import { text } from '../../../core/i18n.ts'
import { MeetingDocumentActions } from './MeetingDocumentActions.tsx'

vi.mock('../../../api/meetings.ts')

it('two people name a speaker each, and only who names the same one is told first', async () => {
  const speakers = ['a', 'b'].map((id) => ({ id, label: id, segmentCount: 1, displayName: id }))
  let meeting = { id: 'm', speakers, speakerMap: {} } as api.MeetingRecord
  vi.mocked(api.getMeetingTranscript).mockImplementation(async () => meeting)
  vi.mocked(api.updateMeetingSpeakers).mockImplementation(async (_, __, ___, speakerMap) => {
    meeting = { ...meeting, speakerMap }
    return { meeting, document: {} } as Awaited<ReturnType<typeof api.updateMeetingSpeakers>>
  })
  render(
    <QueryClientProvider client={new QueryClient()}>
      <NotificationProvider>
        <MeetingDocumentActions
          orgSlug="o"
          wsSlug="w"
          documentId="d"
          canEdit
          onChangeStart={async () => true}
          onChangeEnd={() => {}}
          onDocumentUpdated={() => {}}
        />
      </NotificationProvider>
    </QueryClientProvider>,
  )
  const name = async (at: number, value: string, speakerMap: Record<string, string>) => {
    fireEvent.click(await screen.findByRole('button', { name: text('meetingDocumentActions.participants') }))
    fireEvent.change(screen.getAllByRole('textbox')[at]!, { target: { value } })
    meeting = { ...meeting, speakerMap }
    fireEvent.click(screen.getByRole('button', { name: text('common.save') }))
  }
  await name(0, 'Ada', { b: 'Marc' })
  await waitFor(() => expect(meeting.speakerMap).toEqual({ a: 'Ada', b: 'Marc' }))
  await waitFor(() => expect(screen.queryByRole('textbox')).toBeNull())
  await name(0, 'Adam', { a: 'Alma', b: 'Nora' })
  await screen.findByText(text('forms.changedElsewhere'))
  fireEvent.click(screen.getByRole('button', { name: text('common.save') }))
  await waitFor(() => expect(meeting.speakerMap).toEqual({ a: 'Adam', b: 'Nora' }))
})
