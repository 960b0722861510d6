/*
 * Lets administrators write campaigns, send or schedule them, and look after the accounts through
 * which they go out. A campaign moves between states, and each route checks the current state
 * before it changes anything; the sending itself is left to startSending and waitForTime.
 * Connections are mailboxes, entered by hand or taken from the platform, and X or Discord
 * accounts, which come in through a one-time address that is opened in a browser. Pictures are
 * uploaded here by administrators and served to everybody.
 */
import { randomBytes } from 'node:crypto'
import type {
  CampaignAudience,
  CampaignContent,
  CommsChannel,
  CommsConnection,
  CommsConnectionTest,
  CommsEmailInput,
  CommsTestResult,
  CommunicationCampaign,
} from '../../renderer/api/admin-communications.ts'
import {
  campaigns,
  commsConnections,
  commsPlatform,
  connectionOf,
  type CampaignRow,
  type CommsConnectionRow,
} from '../people/campaigns.ts'
import { answered, Refusal, requiredText, type Call, type Routes } from '../server/api.ts'
import type { Cloud } from '../server/cloud.ts'
import { files, readForm, sendFile, storeFile } from '../server/files.ts'
import { fieldsOf, now, numberIn } from '../server/input.ts'
import { sendMail } from '../server/sent-mails.ts'
import { announce, mailCampaign, readersOf, startSending, waitForTime } from '../work/campaigns.ts'

const CHANNELS: readonly CommsChannel[] = ['email', 'x', 'discord', 'announcement']
const IMAGES = ['image/png', 'image/jpeg', 'image/webp']
/** What has begun to go out is never written anew, nor sent a second time. */
const STILL_OPEN = ['draft', 'scheduled', 'failed', 'cancelled']
/**
 * The same channels are offered for every Discord connection, and a choice is checked against this
 * list.
 */
const GUILD_CHANNELS = [
  { id: 'channel-announcements', name: 'announcements' },
  { id: 'channel-general', name: 'general' },
  { id: 'channel-releases', name: 'releases' },
]

/** Sign-ins elsewhere that have begun: the address of each works once. */
const signIns = (cloud: Cloud) => cloud.table<{ id: string; provider: 'x' | 'discord' }>('communicationSignIns')

/** The pictures of campaigns, and no other file that somebody has stored. */
const images = (cloud: Cloud) => cloud.table<{ id: string; fileId: string }>('communicationImages')

/**
 * Takes off reached, which is kept with the row but is no part of the campaign that clients see.
 */
const bare = ({ reached: _, ...campaign }: CampaignRow): CommunicationCampaign => campaign
/**
 * Takes off hasPassword before a connection leaves the server.
 */
const shown = ({ hasPassword: _, ...connection }: CommsConnectionRow): CommsConnection => connection

/**
 * A missing list is refused just like an empty one, and one unknown channel refuses the whole
 * request: 'email' together with 'fax' fails.
 */
function channelsOf(body: Record<string, unknown>) {
  const { channels = [] } = fieldsOf<{ channels: CommsChannel[] }>(body, { channels: 'texts' })
  if (!channels.length || !channels.every((channel) => CHANNELS.includes(channel)))
    throw new Refusal(400, 'INVALID_REQUEST_BODY', 'At least one channel is required.')
  return channels
}

/**
 * A missing audience is taken as one without conditions. A missing activeWithinDays stands in as 1
 * and so passes the check, while 0 or 0.5 is refused.
 */
function audienceOf(body: Record<string, unknown>) {
  const { audience = {} } = fieldsOf<{ audience: Record<string, unknown> }>(body, { audience: 'record' })
  const fields = fieldsOf<CampaignAudience>(audience, {
    createdAfter: 'text',
    createdBefore: 'text',
    activeWithinDays: 'number?',
  })
  if ((fields.activeWithinDays ?? 1) < 1) throw new Refusal(400, 'INVALID_REQUEST_BODY', 'At least one day.')
  return fields
}

/**
 * Shared by creating and rewriting, so a rewritten campaign is replaced in all these fields.
 * Because scheduledAt is null here, each rewriting also takes back a planned time.
 */
const campaignFields = (body: Record<string, unknown>) => ({
  ...fieldsOf<{ content: CampaignContent }>(body, { content: 'record' }),
  title: fieldsOf<{ title: string }>(body, { title: 'text' }).title ?? null,
  channels: channelsOf(body),
  audience: audienceOf(body),
  scheduledAt: null,
})

const routes: Routes = (api, cloud) => {
  const campaignOf = ({ params }: Call) => {
    const row = campaigns(cloud).get(params['id']!)
    if (!row) throw new Refusal(404, 'NOT_FOUND', 'There is no such campaign.')
    return row
  }
  // The gate before rewriting, sending and scheduling. Campaigns that are 'sending' or 'partial'
  // are among those it turns away with 409.
  const openCampaignOf = (call: Call) => {
    const row = campaignOf(call)
    if (!STILL_OPEN.includes(row.status))
      throw new Refusal(409, 'COMMUNICATION_CAMPAIGN_ALREADY_SENT', 'This campaign has gone out.')
    return row
  }

  api.admin.get('/communications/campaigns', ({ query }) => {
    const { status, limit, offset } = query
    const found = campaigns(cloud)
      .filter((row) => !status || row.status === status)
      .toReversed()
    // The table's order was turned round first, and the page is cut from that: offset 20 with
    // limit 20 takes positions 20 to 39. The total counts everything found, not just the page.
    const first = numberIn(offset, 0)
    return { items: found.slice(first, first + numberIn(limit, 20)).map(bare), total: found.length }
  })
  api.admin.post('/communications/campaigns', ({ body }) =>
    bare(campaigns(cloud).add({ ...campaignFields(body), status: 'draft', reached: {} })),
  )
  api.admin.put('/communications/campaigns/:id', (call) => {
    const row = openCampaignOf(call)
    // A scheduled campaign becomes a draft again and has to be scheduled anew.
    return bare(campaigns(cloud).change(row.id, { ...campaignFields(call.body), status: 'draft' }))
  })
  api.admin.post('/communications/campaigns/:id/send', (call) => startSending(cloud, openCampaignOf(call)))
  api.admin.post('/communications/campaigns/:id/schedule', (call) => {
    const row = openCampaignOf(call)
    // Text that is no date gives NaN, for which every comparison is false. The negated test below
    // therefore refuses it as well, whereas time <= Date.now() - 60_000 would let it through.
    const time = Date.parse(requiredText(call.body, 'scheduledAt'))
    // A minute is what it takes to write one's mind down and press.
    if (!(time > Date.now() - 60_000)) throw new Refusal(400, 'INVALID_REQUEST_BODY', 'This time has passed.')
    // Brings every offset to UTC: 10:00+02:00 is stored as 08:00Z.
    const scheduledAt = new Date(time).toISOString()
    // The row is changed first, so that waitForTime is handed a campaign that already has its
    // status and time.
    waitForTime(cloud, campaigns(cloud).change(row.id, { status: 'scheduled', scheduledAt }))
  })
  api.admin.post('/communications/campaigns/:id/retry', (call) => {
    const row = campaignOf(call)
    // Uses campaignOf and a check of its own, because 'partial' is not among STILL_OPEN and
    // openCampaignOf would refuse it.
    if (row.status !== 'failed' && row.status !== 'partial')
      throw new Refusal(409, 'COMMUNICATION_CAMPAIGN_ALREADY_SENT', 'Nothing of it failed.')
    startSending(cloud, row)
  })
  api.admin.post('/communications/campaigns/:id/cancel', (call) => {
    const row = campaignOf(call)
    // 'sending' can still be stopped, though it can't be rewritten any more. For 'failed' and
    // 'cancelled' there is nothing left to stop.
    if (!['draft', 'scheduled', 'sending'].includes(row.status))
      throw new Refusal(409, 'COMMUNICATION_CAMPAIGN_ALREADY_SENT', 'There is nothing to stop any more.')
    campaigns(cloud).change(row.id, { status: 'cancelled', scheduledAt: null })
  })

  // Reads the audience by the same rules as saving does, so a preview refuses what a campaign
  // would refuse.
  api.admin.post('/communications/audience/preview', ({ body }) => ({
    total: readersOf(cloud, audienceOf(body)).length,
  }))
  // Works on the content in the request, not on a saved campaign, and reaches the caller alone.
  // Channels other than email and announcement pass the check but add nothing to the result.
  api.admin.post('/communications/test-send', async ({ body, user }): Promise<CommsTestResult> => {
    const channels = channelsOf(body)
    const { content = {} } = fieldsOf<{ content: CampaignContent }>(body, { content: 'record' })
    await cloud.pause(0.6)
    if (channels.includes('email')) mailCampaign(cloud, user, content.email)
    return {
      ...(channels.includes('email') && { email: { to: user.email } }),
      ...(channels.includes('announcement') && {
        announcement: { campaignId: announce(cloud, content.announcement, [user.id]).id },
      }),
    }
  })
  api.admin.post('/communications/images', async ({ request }) => {
    const file = await storeFile(cloud, (await readForm(request)).get('file'))
    // The type is known only once the file has been stored. A file of the wrong type must
    // therefore be removed before the refusal, or it would stay behind.
    if (!IMAGES.includes(file.type)) {
      files(cloud).remove(file.id)
      throw new Refusal(415, 'UPLOAD_IMAGE_UNSUPPORTED_FORMAT', 'This is no picture that mails can show.')
    }
    // The address bears the id of this row, not that of the file. The public route looks in this
    // table alone, so only files that passed the check above get an address there.
    const { id } = images(cloud).add({ fileId: file.id })
    return { url: `http://${request.headers.host}/communications/images/${id}` }
  })
  // Mails show them to people who are not signed in.
  api.public.get('/communications/images/:id', ({ params, response }) =>
    sendFile(cloud, response, images(cloud).get(params['id']!)?.fileId),
  )

  const connectionAt = ({ params }: Call) => {
    const row = commsConnections(cloud).get(params['id']!)
    if (!row) throw new Refusal(404, 'CONNECTION_NOT_FOUND', 'There is no such connection.')
    return row
  }
  // The password is not among the fields: the callers work out hasPassword themselves. The null
  // for replyTo stands before the spread so that a given value replaces it, and host and fromEmail
  // come after it because they are required. Without a label the sender's address serves as
  // externalName.
  const emailFields = (body: Record<string, unknown>) => {
    const fields = fieldsOf<CommsEmailInput>(body, {
      label: 'text',
      host: 'text',
      port: 'number',
      secure: 'flag',
      user: 'text',
      fromName: 'text',
      fromEmail: 'text',
      replyTo: 'text',
    })
    const [host, fromEmail] = [requiredText(body, 'host'), requiredText(body, 'fromEmail')]
    return { replyTo: null, ...fields, host, fromEmail, externalName: fields.label ?? fromEmail, connectedAt: now() }
  }
  /** One account a service: the others step back. */
  const keep = (id: string, provider: CommsConnection['provider']) => {
    // Changes the rows in place, and the row to keep must already be in the table. If mailbox A is
    // the default and B has just been added, A is set to false and B to true, while connections of
    // other providers stay as they are.
    for (const row of commsConnections(cloud).filter((one) => one.provider === provider)) row.isDefault = row.id === id
    return shown(commsConnections(cloud).get(id)!)
  }

  // A provider without a row counts as not configured.
  const isConfigured = (provider: string) => commsPlatform(cloud).get(provider)?.configured ?? false
  api.admin.get('/communications/platform-status', () => ({
    x: { configured: isConfigured('x') },
    discord: { configured: isConfigured('discord') },
  }))
  api.admin.get('/communications/connections', () => commsConnections(cloud).all().map(shown))
  api.admin.post('/communications/connections/email', ({ body }) => {
    // Only makes sure that a password was sent. The row records that there is one, not the
    // password itself.
    requiredText(body, 'password')
    const row = { ...emailFields(body), provider: 'email' as const, isDefault: true, hasPassword: true }
    return keep(commsConnections(cloud).add(row).id, 'email')
  })
  api.admin.post('/communications/connections/email/from-platform', () => {
    const fields = {
      provider: 'email' as const,
      isDefault: true,
      externalName: 'Quillon',
      fromName: 'Quillon',
      fromEmail: 'hello@quillon.example',
      host: 'smtp.quillon.example',
      port: 465,
      secure: true,
      user: 'hello@quillon.example',
      hasPassword: true,
      connectedAt: now(),
    }
    // Somebody's own mailbox stays, though another one sends.
    const known = commsConnections(cloud).find(({ host }) => host === fields.host)
    // Asking twice adds no second row: the known one is found by its host and becomes the default
    // again.
    return keep(known?.id ?? commsConnections(cloud).add(fields).id, 'email')
  })
  api.admin.put('/communications/connections/:id', (call) => {
    const row = connectionAt(call)
    if (row.provider !== 'email') throw new Refusal(400, 'INVALID_REQUEST_BODY', 'This is no mailbox.')
    const fields = emailFields(call.body)
    // A known password is never handed to another server, nor used for another person.
    const isSame = fields.host === row.host && fields.user === row.user
    // A new password always counts. Without one, a changed label keeps the flag, but a changed
    // host or user clears it, and the connection test then answers 409 until a password is sent.
    const hasPassword = Boolean(call.body['password']) || (isSame && row.hasPassword === true)
    commsConnections(cloud).change(row.id, { ...fields, hasPassword })
    // Changing a mailbox also makes it the default one.
    return keep(row.id, 'email')
  })
  api.admin.patch('/communications/connections/:id', (call) => {
    const row = connectionAt(call)
    // The name is taken from the list and not from the request, so id and name always belong
    // together.
    const channel = GUILD_CHANNELS.find(({ id }) => id === call.body['channelId'])
    if (row.provider !== 'discord' || !channel) throw new Refusal(400, 'INVALID_REQUEST_BODY', 'No such channel.')
    return shown(commsConnections(cloud).change(row.id, { channelId: channel.id, channelName: channel.name }))
  })
  api.admin.get('/communications/connections/:id/channels', (call) =>
    connectionAt(call).provider === 'discord' ? GUILD_CHANNELS : [],
  )
  api.admin.post('/communications/connections/:id/test', async (call): Promise<CommsConnectionTest> => {
    const row = connectionAt(call)
    await cloud.pause(0.6)
    if (row.provider === 'x') return { username: row.externalName ?? '' }
    if (row.provider === 'discord') {
      // An account connected by sign-in starts without a channel, so one must be chosen through
      // the PATCH route before this test can succeed.
      if (!row.channelId) throw new Refusal(409, 'CONNECTION_INCOMPLETE', 'Choose a channel first.')
      return { channelId: row.channelId, channelName: row.channelName ?? '' }
    }
    if (!row.hasPassword) throw new Refusal(409, 'CONNECTION_INCOMPLETE', 'The password is missing.')
    sendMail(cloud, call.user.email, 'Quillon can send mails through this account', '/super-admin?tab=communications')
    return { emailedTo: call.user.email }
  })
  // Does not choose a new default when the default connection is removed.
  api.admin.delete('/communications/connections/:id', (call) => {
    commsConnections(cloud).remove(connectionAt(call).id)
  })

  // The browser in which somebody connects an account may have no session here: the address itself is the key.
  api.admin.post('/communications/connections/:provider/connect-session', ({ params, request }) => {
    const { provider } = params
    if ((provider !== 'x' && provider !== 'discord') || !isConfigured(provider))
      throw new Refusal(409, 'CONNECTION_NOT_CONFIGURED', 'The platform is not set up for this.')
    // 24 random bytes make an id of 32 characters that can stand in an address without escaping.
    const { id } = signIns(cloud).add({ id: randomBytes(24).toString('base64url'), provider })
    return { url: `http://${request.headers.host}/communications/connect?state=${id}` }
  })
  api.public.get('/communications/connect', ({ query, response }) => {
    const signIn = signIns(cloud).get(query['state'] ?? '')
    if (!signIn) throw new Refusal(400, 'INVALID_REQUEST_BODY', 'This address has been used already.')
    // Removed before anything is connected, so opening the same address again ends in the refusal
    // above.
    signIns(cloud).remove(signIn.id)
    const { provider } = signIn
    const guildName = 'Quillon Community'
    const account = provider === 'x' ? { externalName: '@quillon' } : { externalName: guildName, guildName }
    const fields = { ...account, provider, isDefault: true, connectedAt: now() }
    // Connecting a service again updates its row instead of adding another, so its id stays the
    // same.
    const known = connectionOf(cloud, provider)
    const row = known ? commsConnections(cloud).change(known.id, fields) : commsConnections(cloud).add(fields)
    // Tells the window that opened this page which connection was made. The second argument of
    // postMessage is an origin: the browser delivers the message only if that window shows
    // cloud.webUrl.
    const message = { type: 'quillon:comms-oauth', payload: { provider, ok: true, connectionId: row.id } }
    response
      .type('html')
      .send(
        `<script>opener?.postMessage(${JSON.stringify(message)}, ${JSON.stringify(cloud.webUrl)}); close()</script>Connected.`,
      )
    // The response has been sent by hand above, so the route gives back this marker instead of a
    // body.
    return answered
  })
}
export default routes
