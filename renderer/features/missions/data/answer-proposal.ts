import { approveProposal, listProposals, rejectProposal, type ToolProposal } from '../../../api/missions.ts'
import { changeOnce } from '../../../ui/forms/change-once.ts'

type At = readonly [orgSlug: string, wsSlug: string, id: string]

/** Whether an agent has this answer, also where only ours got lost or a colleague has given the same before. */
const after = ([orgSlug, wsSlug, id]: At, answered: readonly ToolProposal['status'][]) => ({
  read: () => listProposals(orgSlug, wsSlug),
  isDone: (all: readonly ToolProposal[]) => all.some((one) => one.id === id && answered.includes(one.status)),
})

export const approveOnce = (...at: At) =>
  changeOnce(() => approveProposal(...at), after(at, ['running', 'approving', 'executing', 'approved']))
export const rejectOnce = (...at: At) => changeOnce(() => rejectProposal(...at), after(at, ['rejected']))
