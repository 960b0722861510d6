/*
 * Lists the watches of a workspace with an on/off toggle for each, and offers a form that adds
 * another. Both write through `followUps.change`, and the list is drawn from `followUps.status`,
 * so a new watch shows up once that snapshot is replaced. While a change is being saved, the
 * toggles and buttons are disabled. The form offers the card named in the page's address, once it
 * has been looked up, followed by the projects it was given.
 */
import { useQuery } from '@tanstack/react-query'
import { useState } from 'react'
import { useLocation } from 'react-router'
import { listCards } from '../../../../api/cards.ts'
import { createPellWatch, setPellWatchEnabled, type PellWatchInput } from '../../../../api/pell-follow-up.ts'
import type { Project } from '../../../../api/projects.ts'
import { useText } from '../../../../core/i18n.ts'
import { Button } from '../../../../ui/Button.tsx'
import { Input } from '../../../../ui/Input.tsx'
import { SectionHeading } from '../../../../ui/layout/SectionHeading.tsx'
import { SettingsRow } from '../../../../ui/layout/SettingsRow.tsx'
import { SelectField } from '../../../../ui/select/SelectField.tsx'
import { Toggle } from '../../../../ui/Toggle.tsx'
import { useSessionDraft } from '../../../../ui/forms/useSessionDraft.ts'
import type { ChatPlace } from '../../contract.ts'
import { withRetryKey } from '../retry-key.ts'
import type { FollowUps } from './useFollowUps.ts'

/**
 * Caps what can be typed as an instruction, in characters.
 */
const LONGEST = 4000
/**
 * Applies only when the title has to be cut from the instruction because the chosen subject has no
 * label any more.
 */
const TITLE_LENGTH = 100

interface Props {
  place: ChatPlace
  projects: Project[]
  followUps: FollowUps
}

/** The card that is open beside the chat, once its title is known: it names the watch for good. */
function useOpenCard({ orgSlug, wsSlug }: ChatPlace) {
  const { pathname, search } = useLocation()
  const cardId = new URLSearchParams(search).get('card')
  // Takes the segment after `/projects/`: a path ending in `/projects/p1/board` gives `p1`.
  // Elsewhere it is undefined, which keeps the query below switched off.
  const projectId = /\/projects\/([^/]+)/.exec(pathname)?.[1]
  const { data } = useQuery({
    queryKey: ['looked-up-card', orgSlug, wsSlug, projectId, cardId],
    // A query function must not resolve to undefined, so a card that isn't found becomes null.
    // Archived cards are asked for too, since one of them can be open.
    queryFn: async () =>
      (await listCards(orgSlug, wsSlug, projectId!, { archived: 'all' })).find(({ id }) => id === cardId) ?? null,
    enabled: Boolean(cardId && projectId),
    gcTime: 0,
  })
  // While loading, after a failure and for a card that wasn't found, the caller gets undefined and
  // offers no card.
  return cardId && data ? data : undefined
}

function NewWatch({ place, projects, followUps }: Props) {
  const t = useText()
  const { orgSlug, wsSlug, userId } = place
  const card = useOpenCard(place)
  const [subject, setSubject] = useState<string | null>(null)
  // The draft's key holds the person and the workspace, so neither another account nor another
  // workspace shares the words.
  const [instruction, setInstruction, instructionTaken] = useSessionDraft(`pell-watch.${userId}.${orgSlug}.${wsSlug}`)
  // Each value joins type and id with a colon, and `add` takes them apart again. Both sides have
  // to change together.
  const options = [
    ...(card ? [{ value: `card:${card.id}`, label: card.title, description: t('pellFollowUp.currentCard') }] : []),
    ...projects.map(({ id, name }) => ({ value: `project:${id}`, label: name })),
  ]

  async function add() {
    // `card:42` becomes `card` and `42`. With nothing chosen the split gives one empty part, so
    // `targetId` is undefined and the next line stops. Only the first two parts are kept, so an id
    // must not contain a colon.
    const [targetType, targetId] = (subject ?? '').split(':') as [PellWatchInput['targetType'], string | undefined]
    if (!targetId || !instruction.trim()) return
    // The open card can leave the options after it was chosen, when the reader closes it or moves
    // on. The watch is then named by the first 100 characters of its instruction.
    const title = options.find(({ value }) => value === subject)?.label ?? instruction.slice(0, TITLE_LENGTH)
    const watch = { targetType, targetId, title, instruction }
    // The same watch for the same person and place always yields the same string for
    // `withRetryKey`; changing the subject, title or instruction yields another.
    const isAdded = await followUps.change(() =>
      withRetryKey(JSON.stringify([userId, orgSlug, wsSlug, watch]), (requestKey) =>
        createPellWatch(orgSlug, wsSlug, { ...watch, requestKey }),
      ),
    )
    // False means that the request failed or that another change was running. The choice and the
    // words stay in the form for another try.
    if (!isAdded) return
    setSubject(null)
    // These are the words as they were when `add` began. The input isn't locked during the
    // request, so it may hold something else by now.
    instructionTaken(instruction)
  }
  return (
    <form
      className="grid gap-3 pt-3"
      onSubmit={(event) => {
        event.preventDefault()
        void add()
      }}
    >
      <SelectField
        label={t('pellFollowUp.subject')}
        placeholder={t('pellFollowUp.chooseSubject')}
        searchable
        value={subject}
        options={options}
        onChange={setSubject}
      />
      <Input
        label={t('pellFollowUp.watchInstruction')}
        placeholder={t('pellFollowUp.watchPlaceholder')}
        maxLength={LONGEST}
        autoComplete="off"
        value={instruction}
        onChange={(event) => setInstruction(event.target.value)}
      />
      <Button
        type="submit"
        variant="secondary"
        className="w-fit"
        disabled={followUps.isSaving || !subject || !instruction.trim()}
      >
        {t('pellFollowUp.addWatch')}
      </Button>
    </form>
  )
}

/** What people asked Pell to watch for them. */
export function WatchesSection(props: Props) {
  const { place, followUps } = props
  const t = useText()
  const { status, isSaving, change, loadMore } = followUps
  const { orgSlug, wsSlug } = place
  return (
    <section>
      <SectionHeading level={3} title={t('pellFollowUp.watches')} />
      {status?.watches.map(({ id, title, instruction, enabled }) => (
        <SettingsRow key={id} label={title} hint={instruction}>
          <Toggle
            ariaLabel={title}
            checked={enabled}
            disabled={isSaving}
            onChange={(isOn) => void change(() => setPellWatchEnabled(orgSlug, wsSlug, id, isOn))}
          />
        </SettingsRow>
      ))}
      {status?.nextWatchesCursor && (
        <Button variant="ghost" size="sm" disabled={isSaving} onClick={() => void loadMore('watches')}>
          {t('pellFollowUp.loadMore')}
        </Button>
      )}
      <NewWatch {...props} />
    </section>
  )
}
