/*
 * Creates, lists and deletes AI reviews of pipeline test runs and streams the answers to questions
 * about them. Access to a review is derived from the run behind it, so the routes go through
 * `assertReviewable`, either directly or by way of `reviewOf`. A chat adds the question and then
 * the answer to the messages of the stored review, and the next reading of that review shows both.
 */
import type { ReviewMaterial } from '../../renderer/api/ai-reviews.ts'
import { aiReviews, toAiReview, type AiReviewRow } from '../pipelines/ai-reviews.ts'
import { pipelineRuns } from '../pipelines/pipeline-runs.ts'
import { assertSeen } from '../projects/projects.ts'
import { answered, Refusal, requiredText, type Routes, type WorkspaceCall } from '../server/api.ts'
import { languageOf } from '../server/directory.ts'
import { now, recordsOf, rowOf, rowsOf } from '../server/input.ts'
import { answerInPieces, reviewTest } from '../work/ai-reviews.ts'

const THINKING_S = 1.5
const PIECE_S = 0.06

/** A review shows what it is about: only who may see that may read it. */
function assertReviewable(call: WorkspaceCall, entityType: string | undefined, entityId: string | undefined) {
  if (entityType !== 'pipeline_test_run') throw new Refusal(400, 'INVALID_REQUEST_BODY', 'Only tests are reviewed.')
  const run = rowOf(call, pipelineRuns(call.cloud), entityId, 'PIPELINE_RUN_NOT_FOUND')
  assertSeen(call, run.projectId, 'PIPELINE_RUN_NOT_FOUND')
}

/**
 * The run is checked again at each use, so somebody who has lost sight of its project can no
 * longer delete the review or chat about it.
 */
function reviewOf(call: WorkspaceCall): AiReviewRow {
  const review = rowOf(call, aiReviews(call.cloud), call.params['reviewId'], 'AI_REVIEW_NOT_FOUND')
  assertReviewable(call, review.entityType, review.entityId)
  return review
}

/**
 * Only the steps are checked field by field; the context is handed on as it came. Missing steps
 * become an empty list.
 */
const materialOf = ({ body }: WorkspaceCall): ReviewMaterial => ({
  context: body['context'],
  steps: (recordsOf(body, 'steps', { index: 'number', label: 'text', type: 'text' }) ?? []) as ReviewMaterial['steps'],
})

const routes: Routes = (api) => {
  api.workspace.get('/ai-reviews', 'ai.use', (call) => {
    const { entityType, entityId } = call.query
    // The check comes before the search, so a caller without sight of the run gets a refusal and
    // not an empty list.
    assertReviewable(call, entityType, entityId)
    return rowsOf(call, aiReviews(call.cloud))
      .filter((review) => review.entityType === entityType && review.entityId === entityId)
      .map(toAiReview)
  })

  api.workspace.post('/ai-reviews', 'ai.use', async (call) => {
    const { cloud, workspace, body } = call
    const entityType = requiredText(body, 'entityType')
    const entityId = requiredText(body, 'entityId')
    assertReviewable(call, entityType, entityId)
    const analysis = reviewTest(materialOf(call), languageOf(cloud, workspace.id))
    // The record is added only after the pause, so the new review doesn't show up in the list
    // while its author is still waiting.
    await cloud.pause(THINKING_S)
    return toAiReview(
      aiReviews(cloud).add({ workspaceId: workspace.id, entityType, entityId, analysis, chatMessages: [] }),
    )
  })

  api.workspace.delete('/ai-reviews/:reviewId', 'ai.use', (call) => {
    aiReviews(call.cloud).remove(reviewOf(call).id)
  })

  api.workspace.post('/ai-reviews/:reviewId/chat', 'ai.use', async (call) => {
    const { cloud, workspace, response } = call
    const review = reviewOf(call)
    // All that can be refused is settled before the headers go out. After `writeHead` the status
    // is 200 for good, and an error could no longer be told by its code.
    const question = requiredText(call.body, 'question')
    // The question is kept before the answer starts, so it stays even if the reader leaves before
    // the first piece.
    review.chatMessages.push({ role: 'user', content: question, createdAt: now() })
    response.writeHead(200, { 'Content-Type': 'text/event-stream', 'Cache-Control': 'no-store' })
    response.flushHeaders()
    // One server-sent event: a name, one data line and the blank line that ends it. JSON turns
    // line breaks in the text into `\n`, which keeps a piece of several lines on the single data
    // line.
    const tell = (event: string, content: string) =>
      response.write(`event: ${event}\ndata: ${JSON.stringify({ content })}\n\n`)
    let said = ''
    for (const piece of answerInPieces(question, review.analysis, languageOf(cloud, workspace.id))) {
      await cloud.pause(PIECE_S)
      // Checked after the pause, because the reader may have left during it. A piece that was not
      // sent is then not counted in `said` either.
      if (response.destroyed) break
      said += piece
      tell('chunk', piece)
    }
    // Whoever stops an answer keeps what was said until then.
    if (said) review.chatMessages.push({ role: 'assistant', content: said, createdAt: now() })
    // The last event repeats the whole text, so a client can replace the chunks it has joined.
    if (!response.destroyed) tell('done', said)
    response.end()
    // The response was written here, so `answered` is returned in place of a body.
    return answered
  })
}
export default routes
