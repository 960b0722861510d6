import { meetCrash } from '../people/error-issues.ts'
import { accountOf, accounts } from '../server/accounts.ts'
import { requiredText, type Call, type Routes } from '../server/api.ts'
import type { Cloud } from '../server/cloud.ts'
import { readForm, storeFile } from '../server/files.ts'
import { fieldsOf } from '../server/input.ts'

const ENDINGS = [' and tell whoever waits for it', ' before the end of the week', ' in one sentence']
const SPOKEN = {
  en: 'Please move the pricing page to Thursday, and ask Léa to look at the pictures first.',
  fr: "Déplace la page des tarifs à jeudi, et demande d'abord à Léa de regarder les images.",
}

/** For tests: nobody else reads them. */
export const crashReports = (cloud: Cloud) => cloud.table<{ id: string; body: Record<string, unknown> }>('crashReports')

/** Small things that any screen of the page may ask for. */
const routes: Routes = (api, cloud) => {
  // The page reports how it fares; nobody evaluates that here.
  api.account.post('/telemetry', () => undefined)
  api.public.post('/errors/report', ({ body, request }) => {
    crashReports(cloud).add({ body })
    meetCrash(cloud, body, accountOf(cloud, request)?.id)
  })
  api.public.post('/public/site/journey', () => undefined)

  api.account.post('/ai/autocomplete', async ({ body }) => {
    const { currentValue = '' } = fieldsOf<{ currentValue: string }>(body, { currentValue: 'text' })
    await cloud.pause(0.3)
    const isOpen = currentValue.trim().length > 8 && !/[.!?]\s*$/.test(currentValue)
    return { suggestion: isOpen ? ENDINGS[currentValue.length % ENDINGS.length] : '' }
  })
  const translate = async ({ body }: Call) => {
    const source = requiredText(body, 'text')
    await cloud.pause(0.6)
    // No translator is at hand: the text comes back marked with the language that was asked for.
    return { translated: `[${requiredText(body, 'to')}] ${source}` }
  }
  api.workspace.post('/ai/translate', 'ai.use', translate)
  api.admin.post('/communications/translate', translate)
  api.workspace.post('/ai/transcriptions', 'ai.use', async ({ request, workspace }) => {
    await storeFile(cloud, (await readForm(request)).get('file'))
    await cloud.pause(1)
    return { text: SPOKEN[workspace.locale], model: 'quillon-ear', durationMs: 5200 }
  })

  /** The links of product news name the account that they went to. */
  const reader = (token: unknown) => accounts(cloud).get(String(token).replace(/^news-/, ''))
  api.public.get('/communications/unsubscribe', ({ query }) => {
    const account = reader(query['token'])
    return { valid: Boolean(account), subscribed: account?.preferences['productUpdatesEmailEnabled'] !== false }
  })
  api.public.post('/communications/unsubscribe', ({ body }) => {
    const account = reader(body['token'])
    if (account) account.preferences = { ...account.preferences, productUpdatesEmailEnabled: false }
    return { ok: Boolean(account) }
  })
}
export default routes
