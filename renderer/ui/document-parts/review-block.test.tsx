import { fireEvent, render, screen } from '@testing-library/react'
import { expect, it } from 'vitest'
import type { DocumentReviewStatus } from '../../api/documents.ts'
import { text } from '../../core/i18n.ts'
import { DocumentReviewBlock } from './DocumentReviewBlock.tsx'

it('whoever asks for changes goes on writing when a colleague approves the document', () => {
  const block = (reviewStatus: DocumentReviewStatus) => (
    <DocumentReviewBlock
      documentId="d"
      reviewStatus={reviewStatus}
      reviewedAt={null}
      reviewNote={null}
      isApprovalElsewhere
      onReview={async () => {}}
    />
  )
  const { rerender } = render(block('pending_review'))
  fireEvent.click(screen.getByRole('button', { name: text('docView.requestChanges') }))
  fireEvent.change(screen.getByRole('textbox'), { target: { value: 'Too short' } })
  rerender(block('approved'))
  expect(screen.getByRole<HTMLTextAreaElement>('textbox').value).toBe('Too short')
  expect(screen.getByRole('status').textContent).toBe(text('docView.approvedMeanwhile'))
})
