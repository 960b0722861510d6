/*
 * Lets administrators read and change an assistant's settings, knowledge and actions, browse and
 * delete its conversations, and see figures about its use. The handlers hold no state of their
 * own: they fetch the table through cloud at the time of the call. A change is checked before it
 * is written, so a refused body leaves the tables as they were. The two editable lists share one
 * helper that registers their routes. The analytics are computed from day keys and not counted
 * from the stored conversations.
 */
import type {
  PellAction,
  PellAnalytics,
  PellAssistantConfig,
  PellConfigUpdate,
  PellKnowledge,
} from '../../renderer/api/admin-pell.ts'
import { Refusal, requiredText, type Routes } from '../server/api.ts'
import { fieldsOf, newestBy, rowsIn } from '../server/input.ts'
import { daysIn, pulse } from '../work/prepared-figures.ts'
import { checkPellAddress, checkPellConfig, PELL_NUMBERS } from '../people/public-pell-rules.ts'
import { pellActions, pellConfig, pellConversations, pellKnowledge } from '../people/public-pell.ts'
import type { Table } from '../server/table.ts'

/** A day of the assistant's budget begins at midnight in Paris. */
const parisDays = new Intl.DateTimeFormat('en-CA', { timeZone: 'Europe/Paris', dateStyle: 'short' })
/**
 * The Canadian English format gives year-month-day, which serves as a day key. In winter
 * 2024-01-01T23:30Z becomes 2024-01-02, since Paris is an hour ahead. A missing or empty time
 * means now.
 */
const parisDay = (time?: string) => parisDays.format(time ? new Date(time) : new Date())

/**
 * A patch names these texts one by one, while the row keeps them as pairs of fr and en. They are
 * therefore parsed under these names and folded into the pairs before the write.
 */
const TEXTS = ['welcomeFr', 'welcomeEn', 'fallbackFr', 'fallbackEn', 'heroCoreTooltipFr', 'heroCoreTooltipEn'] as const

const routes: Routes = (api, cloud) => {
  // The settings are one row, read afresh on each use, so a handler sees the latest change. The
  // table must hold that row already: nothing here creates it.
  const config = () => pellConfig(cloud).all()[0]!
  const shown = ({ id: _, ...fields }: ReturnType<typeof config>): PellAssistantConfig => fields

  api.admin.get('/pell/config', () => shown(config()))
  api.admin.patch('/pell/config', ({ body }) => {
    const texts = Object.fromEntries(TEXTS.map((name) => [name, 'text' as const]))
    const numbers = Object.fromEntries(PELL_NUMBERS.map((name) => [name, 'number' as const]))
    // The budget is taken out because it arrives in millionths of a euro and is stored in euros
    // under another name. Left in change, it would be written to the row as an extra field.
    const { dailyBudgetMicroEur, ...change } = fieldsOf<PellConfigUpdate>(body, {
      ...texts,
      ...numbers,
      enabled: 'flag',
      model: 'text',
      systemPrompt: 'text',
      heroCoreEnabled: 'flag',
      fairyIntroEnabled: 'flag',
      allowedOrigins: 'texts',
    })
    // The budget goes back in under its incoming name only when it was sent, so the check can tell
    // a missing budget from a given one.
    checkPellConfig(cloud, { ...change, ...(dailyBudgetMicroEur !== undefined && { dailyBudgetMicroEur }) })
    // Without this filter the flat names, such as welcomeFr, would land in the row beside the
    // pairs that hold the same texts.
    const plain = Object.fromEntries(Object.entries(change).filter(([name]) => !TEXTS.some((text) => text === name)))
    const { welcomeMessages, fallbackMessages, heroCoreTooltipMessages, version, dailyBudgetEur } = config()
    // One language can change alone: with only fr sent, en keeps its known text. An empty string
    // counts as sent, because ?? falls back on null and undefined alone.
    const both = (known: { fr: string; en: string }, fr?: string, en?: string) => ({
      fr: fr ?? known.fr,
      en: en ?? known.en,
    })
    // The version rises by one with each accepted patch, even an empty one. A budget of 2,500,000
    // is stored as 2.5, and an absent one keeps the stored value.
    const changed = pellConfig(cloud).change(config().id, {
      ...plain,
      version: version + 1,
      dailyBudgetEur: dailyBudgetMicroEur === undefined ? dailyBudgetEur : dailyBudgetMicroEur / 1_000_000,
      welcomeMessages: both(welcomeMessages, change.welcomeFr, change.welcomeEn),
      fallbackMessages: both(fallbackMessages, change.fallbackFr, change.fallbackEn),
      heroCoreTooltipMessages: both(heroCoreTooltipMessages, change.heroCoreTooltipFr, change.heroCoreTooltipEn),
    })
    return shown(changed)
  })
  api.admin.post('/pell/config/test', async () => {
    await cloud.pause(0.8)
    return { ok: config().keyConfigured, latencyMs: 412 }
  })

  /** The four routes of one of its lists. */
  const keepList = <Row extends { id: string }>(
    address: string,
    table: () => Table<Row>,
    required: string,
    rules: Parameters<typeof fieldsOf<Row>>[1],
    check: (body: Record<string, unknown>) => void = () => {},
  ) => {
    // Both routes with an id pass through here, so an unknown id is refused before anything is
    // changed or removed.
    const rowOf = (id = '') => {
      const row = table().get(id)
      if (!row) throw new Refusal(404, 'NOT_FOUND', 'There is no such entry.')
      return row
    }
    api.admin.get(address, () => table().all())
    // The required text is asked for on creation alone; a patch may leave it out. The check sees
    // the raw body, before the rules have picked the fields.
    api.admin.post(address, ({ body }) => {
      requiredText(body, required)
      check(body)
      return table().add(fieldsOf<Row>(body, rules) as Row)
    })
    api.admin.patch(`${address}/:id`, ({ body, params }) => {
      const row = rowOf(params['id'])
      check(body)
      return table().change(row.id, fieldsOf<Row>(body, rules))
    })
    api.admin.delete(`${address}/:id`, ({ params }) => {
      table().remove(rowOf(params['id']).id)
    })
  }
  keepList<PellKnowledge>(
    '/pell/knowledge',
    () => pellKnowledge(cloud),
    'title',
    {
      title: 'text',
      content: 'text',
      locale: ['fr', 'en', 'all'],
      keywords: 'texts',
      enabled: 'flag',
      priority: 'number',
    },
    ({ priority = 0 }) => {
      // Both bounds are allowed: 100 and -100 pass, 101 is refused. A body without a priority
      // counts as 0, so a patch of other fields gets through.
      if (Math.abs(Number(priority)) > 100)
        throw new Refusal(400, 'INVALID_REQUEST_BODY', 'The priority is out of bounds.')
    },
  )
  keepList<PellAction>(
    '/pell/actions',
    () => pellActions(cloud),
    'slug',
    {
      slug: 'text',
      labelFr: 'text',
      labelEn: 'text',
      kind: ['link', 'highlight'],
      anchor: 'text?',
      descriptionFr: 'text?',
      descriptionEn: 'text?',
      url: 'text',
      enabled: 'flag',
      position: 'number',
    },
    ({ url }) => checkPellAddress(url),
  )

  api.admin.get('/pell/conversations', ({ query }) => {
    const search = query['search']?.toLowerCase() ?? ''
    // Without a search the empty string is found in any text, so each conversation with at least
    // one message matches. One without messages never does.
    const found = pellConversations(cloud).filter(({ messages }) =>
      messages.some(({ content }) => content.toLowerCase().includes(search)),
    )
    const newest = found.toSorted(newestBy('createdAt'))
    const { rows, total, totalPages } = rowsIn(newest, query['page'], query['limit'])
    // The list carries just the last message of a conversation, in a copied row, so the stored
    // messages stay whole for the route that shows one conversation.
    return { items: rows.map((row) => ({ ...row, messages: row.messages.slice(-1) })), total, pages: totalPages }
  })
  api.admin.get('/pell/conversations/:id', ({ params }) => {
    const conversation = pellConversations(cloud).get(params['id']!)
    if (!conversation) throw new Refusal(404, 'NOT_FOUND', 'There is no such conversation.')
    return conversation
  })
  api.admin.delete('/pell/conversations/:id', ({ params }) => {
    pellConversations(cloud).remove(params['id']!)
  })

  api.admin.get('/pell/analytics', ({ query }): PellAnalytics => {
    // The start is passed on only when given, while the end falls back to today in Paris. The cost
    // asks pulse with the same arguments as the messages: a pulse of 10 gives 23,000.
    const daily = daysIn(query['from'] && parisDay(query['from']), parisDay(query['to'])).map((dayKey) => ({
      dayKey,
      userMessages: pulse(dayKey, 64, 11),
      conversations: pulse(dayKey, 19, 12),
      costMicroEur: pulse(dayKey, 64, 11) * 2300,
    }))
    const sum = (field: 'userMessages' | 'conversations' | 'costMicroEur') =>
      daily.reduce((total, day) => total + day[field], 0)
    const [conversations, userMessages] = [sum('conversations'), sum('userMessages')]
    // This is the cost of the requested days, however many there are, and the four cost periods
    // below are scaled from it.
    const month = sum('costMicroEur')
    // Shares are rounded to whole numbers: of 50 conversations, 0.4 gives 20. A share may exceed
    // 1, as 2.1 does, which gives 105.
    const part = (share: number) => Math.round(conversations * share)
    return {
      totals: {
        conversations,
        userMessages,
        actionClicks: part(0.4),
        blockedRequests: part(0.03),
        positiveFeedback: part(0.22),
        negativeFeedback: part(0.04),
        heroCoreHints: part(2.1),
        heroCoreOpens: part(0.5),
        fairyIntroShows: part(1.4),
        fairyIntroOpens: part(0.2),
        floatingLauncherOpens: part(0.3),
      },
      daily,
      costPeriods: {
        last7Days: Math.round(month / 4),
        last30Days: month,
        last3Months: Math.round(month * 2.8),
        last12Months: Math.round(month * 9),
      },
    }
  })
}
export default routes
