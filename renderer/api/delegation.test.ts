/*
 * Checks the delegation and announcement calls against a table of expected requests, error keys,
 * bodies and results, then checks what the error made from a 409 reply carries. The rows share one
 * sparse snapshot and its filled form, so a delivery read from the list and one read alone must
 * come out alike.
 */
import { expect, it } from 'vitest'
import { text } from '../core/i18n.ts'
import { dismissAnnouncement, fetchNextAnnouncement } from './announcements.ts'
import * as delegation from './delegation.ts'
import { answer, proveRoutes } from '../../tests/support/api-calls.ts'

/** Of a delivery that an older cloud has kept. */
const snapshot = { title: 'Deck', files: [{ id: 'f' }], captureWarnings: null }
/**
 * What `filled` makes of `snapshot`: the `null` warnings and the four absent parts get plain
 * values, while title and files stay as they came.
 */
const whole = {
  ...snapshot,
  documents: [],
  remainingWork: [],
  captureWarnings: [],
  filesChanged: [],
  verification: { status: 'not_run', summary: '' },
}
const at = { orgSlug: 'acme', wsSlug: 'studio' }
const decision = { requestKey: 'k', outcome: 'approved', note: '' } as const

// In the first row the delivery `none` has no snapshot, which `DELIVERY` requires as a record, so
// it is dropped while its neighbour stays.
proveRoutes([
  [
    'GET {ws}/delegation?cursor=a%2Fb',
    () => delegation.listDelegation(at, 'a/b'),
    'delegation.requestError',
    {
      reply: { items: [], deliveries: [{ id: 'd', snapshot }, { id: 'none' }] },
      gives: { items: [], deliveries: [{ id: 'd', feedback: [], snapshot: whole }] },
    },
  ],
  [
    'GET {ws}/delegation/deliveries/d%2F1',
    () => delegation.fetchDelegationDelivery(at, 'd/1'),
    'delegation.requestError',
    { reply: { id: 'd', snapshot }, gives: { id: 'd', feedback: [], snapshot: whole } },
  ],
  [
    'PATCH {ws}/delegation/preferences',
    () => delegation.updateDelegationPreferences(at, { desktop: false }),
    'delegation.requestError',
    { body: { desktop: false } },
  ],
  [
    'POST {ws}/delegation/attentions/a/answer',
    () => delegation.answerDelegationAttention(at, 'a', 'Yes', true),
    'delegation.requestError',
    { body: { answer: 'Yes', relaunch: true } },
  ],
  [
    'POST {ws}/delegation/deliveries/d/feedback',
    () => delegation.sendDeliveryFeedback(at, 'd', decision),
    'delegation.requestError',
    { body: decision },
  ],
  [
    'GET /communications/announcements/next',
    fetchNextAnnouncement,
    'api.announcementsLoadError',
    { reply: { announcement: { id: 'a', title: 'News', body: null } }, gives: { id: 'a', title: 'News', body: '' } },
  ],
  [
    'POST /communications/announcements/a/dismiss',
    () => dismissAnnouncement('a'),
    'api.announcementsDismissError',
    { body: {}, gives: undefined },
  ],
])

// Each row gives the reply, the text key, `decisionSaved` and `latestDelivery`. `versionOf` copies
// just id and version, so `more` is lost, and a version sent as the text `2` leaves no delivery at
// all.
it.each([
  [{ code: 'DELEGATION_ANSWER_SAVED' }, 'delegation.answerSavedResumeFailed', true, undefined],
  [
    { code: 'DELEGATION_NEWER_DELIVERY', latestDelivery: { id: 'd2', version: 2, more: 1 } },
    'delegation.newerDeliveryError',
    false,
    { id: 'd2', version: 2 },
  ],
  [
    { code: 'DELEGATION_NEWER_DELIVERY', latestDelivery: { id: 'd2', version: '2' } },
    'delegation.newerDeliveryError',
    false,
    undefined,
  ],
] as const)('tells what the cloud kept or knows better: %j', async (body, key, decisionSaved, latestDelivery) => {
  answer({ status: 409, body })
  const failure = delegation.sendDeliveryFeedback(at, 'd', decision).catch((error: unknown) => error)
  expect(await failure).toMatchObject({ message: text(key), decisionSaved, latestDelivery })
})
