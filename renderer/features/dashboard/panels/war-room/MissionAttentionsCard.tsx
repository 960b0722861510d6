/*
 * Gathers a mission's blockers, questions and pending proposals from one query and shows them as
 * threads, approvals and a folded history. A changed attention is written into the cached list by
 * onChanged, which then calls the home panels' refresh. The counters on the mission act as a
 * signal: when they change, the list is read again. Refreshing, retrying and local changes all go
 * through the live list, which works on the same key as the query.
 */
import { useQuery } from '@tanstack/react-query'
import { MessageCircleQuestionMark, RefreshCw } from 'lucide-react'
import { useEffect, useEffectEvent, useRef, useState } from 'react'
import type { CockpitMission, MissionAttention } from '../../../../api/pilotage-records.ts'
import { listPilotageMissionAttentions, listPilotageMissionProposals } from '../../../../api/pilotage.ts'
import { safeErrorMessage } from '../../../../core/errors.ts'
import { useText } from '../../../../core/i18n.ts'
import { useLiveList } from '../../../../core/live-list.ts'
import { useWaiting } from '../../../../ui/approval/answers.ts'
import { Approval } from '../../../../ui/approval/Approval.tsx'
import { Button } from '../../../../ui/Button.tsx'
import { IconButton } from '../../../../ui/IconButton.tsx'
import { Callout } from '../../../../ui/layout/Callout.tsx'
import { Fold } from '../../../../ui/layout/Fold.tsx'
import { SectionHeading } from '../../../../ui/layout/SectionHeading.tsx'
import { Spinner } from '../../../../ui/Spinner.tsx'
import { useProposalAnswers } from '../../../cockpit/public.ts'
import { useInHomePanels } from '../home-panels.ts'
import { MissionAttentionHistoryRow, MissionAttentionThread } from './MissionAttentionThread.tsx'

/** What holds the mission up and wants an answer: blockers, questions, and what agents ask to do. */
export function MissionAttentionsCard({ mission }: { mission: CockpitMission }) {
  const t = useText()
  const { orgSlug, wsSlug, refresh } = useInHomePanels()
  const { onApproveProposal, onRejectProposal } = useProposalAnswers({ orgSlug, wsSlug }, refresh)
  const { id, openBlockersCount, openQuestionsCount, pendingProposals } = mission
  // Shared by the query and the live list; if the two differed, changes made through the list
  // would miss the data shown here.
  const key = ['mission-attentions', orgSlug, wsSlug, id]
  const { data, error, isFetching, isPending } = useQuery({
    queryKey: key,
    queryFn: async () => {
      // Both lists are read at once and stand or fall together: if one request fails, the whole
      // query fails.
      const [attentions, proposals] = await Promise.all([
        listPilotageMissionAttentions(orgSlug, wsSlug, id),
        listPilotageMissionProposals(orgSlug, wsSlug, id),
      ])
      return { attentions, proposals }
    },
  })
  // An answer that is being typed stays when somebody else closes its question.
  const [typedIn, setTypedIn] = useState<readonly string[]>([])
  const list = useLiveList<{ attentions: MissionAttention[] }>(key)

  // Somebody else asked or answered something.
  const counters = `${openBlockersCount} ${openQuestionsCount} ${pendingProposals}`
  // Starts with the present counters, so the first effect asks for nothing; the query already
  // loads by itself.
  const known = useRef(counters)
  // As an effect event it stays out of the dependencies, and the effect runs for changed counters
  // only.
  const readAgain = useEffectEvent(() => list.refresh())
  useEffect(() => {
    // The three numbers are compared one by one and not as a sum: going from "2 0 0" to "1 1 0"
    // leaves the sum at 2 but still reads the list again.
    if (known.current !== counters) readAgain()
    known.current = counters
  }, [counters])

  const attentions = data?.attentions ?? []
  const waiting = useWaiting((data?.proposals ?? []).filter(({ status }) => status === 'pending'))
  const open = attentions.filter(({ status }) => status === 'open')
  const closed = attentions.filter(({ status }) => status !== 'open')
  // The mission may count something that the loaded lists do not hold; the card then stays and
  // says that there is nothing.
  const isCounted = openBlockersCount + openQuestionsCount + pendingProposals > 0
  // Closed attentions are part of this length, so the card remains for its history alone. The
  // return has to come after the last hook, since hooks must run in the same order on each render.
  if (!isPending && !error && attentions.length + waiting.length === 0 && !isCounted) return null

  const onChanged = (changed: MissionAttention) => {
    // Replaces the one with the same id and spreads the rest, which keeps the proposals stored
    // under the same key.
    list.change((all) => ({ ...all, attentions: all.attentions.map((one) => (one.id === changed.id ? changed : one)) }))
    refresh()
  }
  // The heading counts open attentions and waiting proposals only. With two open, one closed that
  // still holds typed text, and one proposal, it says 3 while three threads are shown; the closed
  // one is in the history as well.
  return (
    <section className="grid gap-2">
      <SectionHeading
        level={3}
        icon={<MessageCircleQuestionMark />}
        title={t('cockpit.mission.attentionsTitle')}
        count={open.length + waiting.length}
      >
        <IconButton
          size="sm"
          className="ml-auto"
          icon={isFetching ? <Spinner /> : <RefreshCw />}
          label={t('common.refresh')}
          disabled={isFetching}
          onClick={() => void list.reload()}
        />
      </SectionHeading>
      {error && (
        <Callout
          tone="error"
          role="alert"
          action={
            <Button variant="secondary" size="sm" onClick={() => void list.reload()}>
              {t('common.retry')}
            </Button>
          }
        >
          {safeErrorMessage(error, t('cockpit.error.loading'))}
        </Callout>
      )}
      {isPending && (
        <p role="status" className="flex items-center gap-2 text-muted">
          <Spinner /> {t('cockpit.mission.loadingAttentions')}
        </p>
      )}
      {attentions
        .filter(({ id: one, status }) => status === 'open' || typedIn.includes(one))
        .map((attention) => (
          <MissionAttentionThread
            key={attention.id}
            missionId={id}
            attention={attention}
            onChanged={onChanged}
            onTyped={(isTyped) =>
              setTypedIn((all) => [...all.filter((one) => one !== attention.id), ...(isTyped ? [attention.id] : [])])
            }
          />
        ))}
      {waiting.map((proposal) => (
        <Approval
          key={proposal.id}
          proposal={proposal}
          isListed
          context={proposal.actor?.name && t('dashboard.hz.toolProposalRequestedBy', { name: proposal.actor.name })}
          onAnswer={async (answer) => {
            // The list is read again only after the answer has gone through. A rejection goes on
            // to Approval and skips that step.
            await (answer === 'approve' ? onApproveProposal : onRejectProposal)(proposal.id)
            list.refresh()
          }}
        />
      ))}
      {data && attentions.length + waiting.length === 0 && (
        <p className="text-muted">{t('cockpit.mission.noAttentions')}</p>
      )}
      {closed.length > 0 && (
        <Fold title={t('cockpit.mission.attentionHistory')} count={closed.length} level={4}>
          <ul className="grid gap-2">
            {closed.map((attention) => (
              <MissionAttentionHistoryRow
                key={attention.id}
                missionId={id}
                attention={attention}
                onChanged={onChanged}
              />
            ))}
          </ul>
        </Fold>
      )}
    </section>
  )
}
