/*
 * Fills the notification lists of Ada and Lea in each place with the same news. A fixed table of
 * lines is built from the place's cards, then repeated three times and written once per person.
 * The position in the repeated list decides the age of an entry and whether it has been read. The
 * attention and the delivery it points to are looked up among existing rows, so those have to be
 * sown first.
 */
import { attentions } from '../projects/card-talk.ts'
import { deliveries } from '../work/deliveries.ts'
import { addNotification } from '../people/notifications.ts'
import type { Seed } from '../server/seeds.ts'
import { daysFromNow, PEOPLE } from './ids.ts'
import { PLACES, seedId, type SeedCard } from './plan.ts'
import { sayIn } from '../server/words.ts'

type Meta = Record<string, unknown>
/**
 * A null card leaves out the task and project fields altogether, and a null actor is stored as it
 * is. Without meta an empty object is used.
 */
type Line = [type: string, card: SeedCard | null, actor: string | null, meta?: Meta]

export const needs = ['deliveries', 'directory']

const seed: Seed = (cloud) => {
  for (const place of PLACES) {
    const say = sayIn(place.language)
    const { checkout, search, pricing, offline, welcome } = place.cards
    // Both lookups count on a row for the card: without an attention on the checkout or a delivery
    // on the search, reading the id below throws.
    const question = attentions(cloud).find(({ cardId }) => cardId === checkout.id)!
    const delivery = deliveries(cloud).find(({ cardId }) => cardId === search.id)!
    // French places add 100 to the number, so the two languages refer to different runs.
    const runId = seedId(19, place.language === 'fr' ? 101 : 1)
    // Order matters here. The first five lines of the first round stay unread; the first three are
    // 17, 34 and 51 minutes old, and from the fourth on the age is the position in days, so
    // position 3 is dated three days back. Fifteen lines in three rounds make 45 notifications per
    // person and place.
    const lines: Line[] = [
      [
        'task_attention_created',
        checkout,
        'Patch',
        {
          attentionId: question.id,
          attentionTitle: question.title,
          attentionDetails: question.details,
          panel: 'attention',
        },
      ],
      [
        'pipeline_notification',
        checkout,
        null,
        {
          message: say('Please check the checkout.', 'Merci de vérifier le panier.'),
          severity: 'warning',
          pipelineName: say('Do, check, deliver', 'Faire, vérifier, livrer'),
          pipelineRunId: runId,
        },
      ],
      ['comment_added', checkout, 'Marc Besson'],
      ['task_assigned', search, 'Léa Fontaine'],
      ['chat_mention', null, 'Nora Okafor', { conversationName: say('general', 'général') }],
      ['task_moved', offline, 'Marc Besson'],
      ['mission_delivery', search, say('Quill', 'Plume'), { deliveryId: delivery.id }],
      [
        'task_assignments_updated',
        pricing,
        'Léa Fontaine',
        { addedAssigneeIds: [PEOPLE.nora], removedAssigneeIds: [] },
      ],
      ['task_created', welcome, 'Iris Tanaka'],
      ['member_added', null, 'Léa Fontaine'],
      ['mail_ai_notification', null, null, { kind: 'budget_near' }],
      ['task_archived', pricing, 'Marc Besson'],
      ['task_deleted', null, 'Nora Okafor', { taskTitle: say('Old banner', 'Ancienne bannière') }],
      ['chat_dm', null, 'Marc Besson'],
      [
        'task_attention_resolved',
        checkout,
        'Nora Okafor',
        { attentionTitle: say('Which provider?', 'Quel prestataire ?') },
      ],
    ]
    // Three rounds of the same news: enough for a second page.
    for (const [at, [type, card, actorName, meta = {}]] of [...lines, ...lines, ...lines].entries())
      for (const userId of [PEOPLE.ada, PEOPLE.lea])
        addNotification(cloud, userId, {
          type,
          workspaceId: place.workspaceId,
          actorName,
          meta,
          ...(card && {
            taskId: card.id,
            taskTitle: card.title,
            projectId: card.project.id,
            projectName: card.project.name,
          }),
          readAt: at < 5 ? null : daysFromNow(-at),
          createdAt:
            at < 3 ? new Date(Date.now() - (at + 1) * 17 * 60_000).toISOString() : daysFromNow(-at, 8 + (at % 9)),
        })
  }
}
export default seed
