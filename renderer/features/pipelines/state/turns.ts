import { pipelineDraftKey, type DraftOwner } from './drafts.ts'

const last = new Map<string, Promise<unknown>>()

/**
 * Does one thing after the other for everything that has the same key, also for an editor that was closed meanwhile: an
 * older draft never arrives after a newer one, nor in the middle of a publication.
 */
function inTurn<Result>(key: string, work: () => Promise<Result>): Promise<Result> {
  const turn = (last.get(key) ?? Promise.resolve()).then(work)
  const settled = turn
    .catch(() => {})
    .then(() => {
      if (last.get(key) === settled) last.delete(key)
    })
  last.set(key, settled)
  return turn
}

/** The cloud has one draft for all workflows that were never published: what is done with it has one order. */
export const draftTurn = <Result>(owner: DraftOwner, work: () => Promise<Result>) =>
  inTurn(pipelineDraftKey({ ...owner, scopeId: undefined }), work)
