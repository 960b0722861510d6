import { oneByOne } from '../../../core/one-by-one.ts'
import { pipelineDraftKey, type DraftOwner } from './drafts.ts'

/** An older draft never arrives after a newer one, nor in the middle of a publication. */
const inTurn = oneByOne()

/** The cloud has one draft for all workflows that were never published: what is done with it has one order. */
export const draftTurn = <Result>(owner: DraftOwner, work: () => Promise<Result>) =>
  inTurn(pipelineDraftKey({ ...owner, scopeId: undefined }), work)
