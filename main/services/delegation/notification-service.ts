/*
 * Decides whether the items that a page reports deserve a system notification, and shows at most
 * one for a whole request. `notify` passes a row of checks and leaves at the first that fails:
 * deferred acknowledges nothing, while suppressed acknowledges all the ids that came in. What
 * remains is claimed where the assistant brings it up, then shown, confirmed to the cloud and
 * remembered. The memory belongs to one user in one workspace at a time and is dropped when either
 * changes.
 */
import type { DelegationNotifyInput, DelegationNotifyResult } from '../../../shared/bridge/delegation.ts'
import type { DesktopLanguage } from '../../../shared/languages.ts'
import type { DesktopWorkspace } from '../../../shared/records.ts'
import type { Page } from '../../handlers.ts'
import { bringForward } from '../../bring-forward.ts'
import type { CloudConnectionService } from '../cloud/connection-service.ts'
import { route } from '../cloud/http.ts'
import { delegationCalls, type Claim, type DelegationCalls } from './cloud-calls.ts'
import { seenKey, selectNewDelegationItems } from './input.ts'

/** The operating system's notifications. */
export interface Notifier {
  isSupported(): boolean
  /** Tells whether the system showed it. */
  show(texts: { title: string; body: string }, onClick: () => void): Promise<boolean>
}

const PROBE_PAUSE_MS = 10_000
const SHOW_PATIENCE_MS = 5000
const MAX_SEEN = 2000

const DEFERRED: DelegationNotifyResult = { status: 'deferred', acknowledgedIds: [] }
const isPell = (id: string) => id.startsWith('pell:')

const TEXTS = {
  pell: {
    fr: {
      title: 'Quillon · Pell',
      body: 'Pell a un point à vous signaler. Ouvrez Quillon pour le consulter.',
    },
    en: { title: 'Quillon · Pell', body: 'Pell has an update for you. Open Quillon to see it.' },
  },
  decision: {
    fr: { title: 'Quillon · À traiter', body: 'Une décision vous attend. Ouvrez Quillon pour répondre.' },
    en: { title: 'Quillon · Needs you', body: 'A decision awaits you. Open Quillon to respond.' },
  },
} satisfies Record<string, Record<DesktopLanguage, { title: string; body: string }>>

/** Says that something waits for the user, once for each item, and only what the cloud confirms. */
export class DelegationNotificationService {
  private readonly cloud: CloudConnectionService
  private readonly notifier: Notifier
  /** Who was told about what; another user or workspace begins anew. */
  private identity = ''
  private seen = new Set<string>()
  private lastProbeAt = 0

  constructor(cloud: CloudConnectionService, notifier: Notifier) {
    this.cloud = cloud
    this.notifier = notifier
  }

  async notify(input: DelegationNotifyInput, page: Page): Promise<DelegationNotifyResult> {
    const { window } = page
    if (!window || !this.notifier.isSupported()) return DEFERRED
    const { user, selectedWorkspace, language } = await this.cloud.getSession()
    if (!user) return DEFERRED
    const isSelected = selectedWorkspace?.id === input.workspaceId
    const workspace = isSelected
      ? selectedWorkspace
      : (await this.cloud.listWorkspaces()).find(({ id }) => id === input.workspaceId)
    if (!workspace) return DEFERRED
    // Has to come before the pause is checked: a change of user or workspace resets it, so the new
    // one does not wait for the old one's probe.
    this.recognize(`${user.id}:${workspace.id}`)

    // Acknowledges the whole input, not just what was announced: with Q1 seen and Q2 new, both ids
    // go back.
    const settled = (status: 'shown' | 'suppressed') => ({ status, acknowledgedIds: input.itemIds })
    if (window.isFocused()) return settled('suppressed')
    // Counted from the start of the last probe, whatever became of it: a request 4 seconds later
    // is deferred, one 11 seconds later goes on.
    if (Date.now() - this.lastProbeAt < PROBE_PAUSE_MS) return DEFERRED
    // Noted before the first call: a second request must not ask the cloud too.
    this.lastProbeAt = Date.now()

    // The later calls and the click's path use the `place` given to the callback, not `workspace`.
    const { place, ask, desktop } = await this.cloud.atItsAddress(workspace, async (place) => {
      const ask = delegationCalls(this.cloud, place)
      const { desktop } = await ask.preferences()
      return { place, ask, desktop }
    })
    if (desktop !== true) return settled('suppressed')
    const { available, initiatives } = await this.findAvailable(ask, input.itemIds)
    const fresh = selectNewDelegationItems(input, workspace.id, available, this.seen)
    if (fresh.length === 0) return settled('suppressed')

    // Only Pell items have an initiative, so the others drop out here: a question and a Pell item
    // for `i` give `['i']`. With none left, no claim is sent.
    const wanted = fresh.flatMap((id) => initiatives.get(id) ?? [])
    const { claims } = wanted.length > 0 ? await ask.claim(wanted) : { claims: [] }
    const claimOf = (id: string) => claims.find(({ initiativeId }) => initiativeId === initiatives.get(id))
    // A Pell item stays only if its claim was granted; the other kinds need none.
    const selected = fresh.filter((id) => !isPell(id) || claimOf(id))
    const [first] = selected
    // Nothing left means that only Pell items were new and none was granted. Deferred keeps them
    // open for a later request.
    if (!first) return DEFERRED

    const path = pathOf(place, first, claimOf(first))
    const shown = this.notifier.show(TEXTS[claims.length > 0 ? 'pell' : 'decision'][language], () => {
      // The click may come long after the notification, when the window is already gone.
      if (window.isDestroyed()) return
      bringForward(window)
      page.push('delegation.open', { path })
    })
    // What an assistant has reserved counts as told only once the system really showed it.
    if (claims.length > 0 && !(await within(SHOW_PATIENCE_MS, shown))) return DEFERRED
    // Confirmed before anything is remembered: if this throws, the other items are not marked as
    // seen.
    for (const claim of claims) await ask.acknowledge(claim)
    // Pell ids are left out, because for them the cloud's pending list and its claims decide.
    this.remember(selected.filter((id) => !isPell(id)).map((id) => seenKey(workspace.id, id)))
    return settled('shown')
  }

  /**
   * The keys in `seen` name the workspace but not the user, so without the clearing a second
   * account would inherit the first one's memory.
   */
  private recognize(identity: string) {
    if (identity === this.identity) return
    this.identity = identity
    this.seen.clear()
    this.lastProbeAt = 0
  }

  private remember(keys: string[]) {
    for (const key of keys) this.seen.add(key)
    // Bounds the memory by dropping all of it, the keys just added included; items still waiting
    // in the cloud then count as new.
    if (this.seen.size > MAX_SEEN) this.seen.clear()
  }

  /** What waits for the user in the cloud: an item that the assistant brings up is announced through it alone. */
  private async findAvailable(ask: DelegationCalls, itemIds: string[]) {
    const asksForPell = itemIds.some(isPell)
    const available = new Set<string>()
    const initiatives = new Map<string, string>()
    // A request with Pell items alone spares itself this call.
    if (itemIds.some((id) => !isPell(id))) for (const { id } of (await ask.count()).items) available.add(id)
    if (itemIds.length === 0) return { available, initiatives }
    // Asked even when the page names no Pell item, because the answer also tells which other items
    // are covered.
    const { items, coveredItemIds } = await ask.pending(asksForPell)
    // With Q1 and Q2 counted, Q1 covered and a Pell item pending, Q2 and the Pell item are left.
    // Removing first leaves the Pell ids added below untouched.
    for (const id of coveredItemIds) available.delete(id)
    for (const { id, initiativeId } of items.filter((item) => isPell(item.id))) {
      available.add(id)
      initiatives.set(id, initiativeId)
    }
    return { available, initiatives }
  }
}

const pathOf = ({ orgSlug, slug }: DesktopWorkspace, itemId: string, claim: Claim | undefined) =>
  claim
    ? route`/o/${orgSlug}/w/${slug}?chat=${claim.conversationId}`
    : route`/o/${orgSlug}/w/${slug}/delegation?item=${itemId}`

/**
 * Gives false when the time runs out first; a later answer is ignored, but the notification itself
 * is not withdrawn. `unref` keeps the waiting timer from holding the process open.
 */
const within = (ms: number, answer: Promise<boolean>) =>
  Promise.race([answer, new Promise<false>((done) => setTimeout(done, ms, false).unref())])
