/*
 * Shows the dialog in which a project or a case is created, and decides how long one run of it
 * lives. Openings holds what must outlast the visible dialog: whether it is submitting, whether it
 * failed out of sight, and a number that serves as the dialog's key. The dialog takes its form,
 * plan and progress from useCreation and spreads that one object to the sections, which call
 * change with a whole new form. Name and description also flow upwards as they are typed, so that
 * a later opening can start from them.
 */
import { Briefcase, GitBranch, LayoutDashboard, Laptop, Plus } from 'lucide-react'
import { useEffect, useEffectEvent, useId, useState, type KeyboardEvent } from 'react'
import { useAuth } from '../../../contexts/auth.tsx'
import type { Slots } from '../../../core/features.ts'
import { useText } from '../../../core/i18n.ts'
import { Button } from '../../../ui/Button.tsx'
import { Input } from '../../../ui/Input.tsx'
import { Callout } from '../../../ui/layout/Callout.tsx'
import { Modal } from '../../../ui/Modal.tsx'
import { Spinner } from '../../../ui/Spinner.tsx'
import { Textarea } from '../../../ui/Textarea.tsx'
import { CREATE_PROJECT_STEP_LABELS } from '../data/create-project.ts'
import { useCreation, type Creation } from '../data/creation.ts'
import { useKeptWords, type Words } from '../data/kept-words.ts'
import { withDescription, withKind, withName, withRepository, withSource } from '../logic/form.ts'
import { BlankExtras } from './BlankExtras.tsx'
import { ChoiceCards } from './ChoiceCards.tsx'
import { LinkedElsewhere } from './ChosenFolder.tsx'
import { CloneOption } from './CloneOption.tsx'
import { GithubSource } from './GithubSource.tsx'
import { LocalSource } from './LocalSource.tsx'
import { MembersAndDeadline } from './MembersAndDeadline.tsx'

/** Where a project comes from. */
function Source(creation: Creation) {
  // The sections take the whole creation object, so what one of them changes in the form reaches
  // the others at the next render.
  const t = useText()
  const { form, change, desktop, isLocked } = creation
  // The local choice is spread in only where a desktop bridge exists, so a browser gets two cards
  // and the desktop three. The literal types of the values are kept, which lets the chosen one go
  // to withSource without a cast.
  const choices = [
    { value: 'blank', icon: Plus, title: t('project.create.source.blank'), hint: t('project.create.source.blankHint') },
    {
      value: 'github',
      icon: GitBranch,
      title: t('project.create.source.github'),
      hint: t('project.create.source.githubHint'),
    },
    ...(desktop
      ? [
          {
            value: 'local' as const,
            icon: Laptop,
            title: t('project.create.source.local'),
            hint: t('project.create.source.localHint'),
          },
        ]
      : []),
  ] as const
  return (
    <>
      <ChoiceCards
        legend={t('project.create.source.legend')}
        choices={choices}
        chosen={form.source}
        disabled={isLocked}
        onChoose={(source) => change(withSource(form, source))}
      />
      {form.source === 'github' && (
        <GithubSource
          {...creation}
          selected={form.repository}
          onSelect={(repository) => change(withRepository(form, repository))}
        />
      )}
      {form.source === 'local' && <LocalSource {...creation} />}
    </>
  )
}

/** What a case has beside its name. */
function CaseFields({ form, change, isSubmitting }: Creation) {
  // Typing a reference also sets own.referenceCode, which marks the field as filled in by the
  // person. Both go into the form in one change, so the mark and the text cannot drift apart.
  const t = useText()
  return (
    <>
      <Input
        label={t('case.create.reference')}
        placeholder={t('case.create.referencePlaceholder')}
        maxLength={80}
        value={form.referenceCode}
        disabled={isSubmitting}
        onChange={({ target }) =>
          change({ ...form, referenceCode: target.value, own: { ...form.own, referenceCode: true } })
        }
      />
      <Callout>
        <p className="font-medium">{t('case.create.privateTitle')}</p>
        <p className="text-muted">{t('case.create.privateHint')}</p>
      </Callout>
    </>
  )
}

/**
 * The first part is taken from the parameter of useCreation, so a new option there becomes a
 * required or optional prop here without a second list.
 */
type DialogProps = Parameters<typeof useCreation>[0] & {
  /** What is written into the open dialog; null once it has made something. */
  onType(words: Words | null): void
  /** The same of one that closes. */
  onWords(words: Words | null): void
}

function CreateProjectDialog({ onType, onWords, ...props }: DialogProps) {
  const t = useText()
  const formId = useId()
  const userId = useAuth().user?.id ?? ''
  // Whether it is submitting comes in through the props and is set through them, since Openings
  // needs it to keep this component mounted after the person has closed the dialog.
  const creation = useCreation(props)
  const { form, change, plan, clone, isSubmitting, isLocked, progress, step, error, submit } = creation
  const { name, description } = form
  // Without an answer they wait: a reload would lose them.
  const isMade = creation.isDone || progress !== null
  // An effect event sees the latest onType without being a dependency. A new function from the
  // parent therefore does not run the effect below again.
  const type = useEffectEvent(onType)
  // Runs at mount and whenever the name, the description or isMade changes. Other fields are not
  // reported, so a new opening can bring back these two and no more. Once something is made, null
  // takes their place.
  useEffect(() => type(isMade ? null : { name, description }), [isMade, name, description])
  const isCase = form.kind === 'case'
  const words = isCase ? 'case' : 'project'
  const onKeyDown = (event: KeyboardEvent) => {
    // While an input method is composing, Enter confirms the characters and must not reach the
    // shortcuts.
    if (event.key !== 'Enter' || event.nativeEvent.isComposing) return
    // Plain Enter in a search field would submit the form through the browser, so it is swallowed
    // below. In other fields it returns early and keeps its usual effect, such as a new line in
    // the description.
    const isSearch = (event.target as HTMLElement).role === 'searchbox'
    // Ctrl or Cmd with Enter submits from any field of the form, the description and search fields
    // included.
    if (event.ctrlKey || event.metaKey) submit()
    else if (!isSearch) return
    // Without this the browser could submit the form as well, and submit would run twice for one
    // key press.
    event.preventDefault()
  }
  // A running step comes first, then progress left by an earlier attempt, which turns the button
  // into a retry. With neither, a case gets 'case.create.submit' and a project
  // 'project.create.submit'.
  const label = step
    ? CREATE_PROJECT_STEP_LABELS[step]
    : progress
      ? 'project.create.repository.retry'
      : (`${words}.create.submit` as const)
  return (
    <Modal
      isOpen={props.isOpen && !props.isLeft}
      onClose={() => {
        // Escape or a click beside it may have been a slip.
        onWords(isMade ? null : form)
        // The words are handed over before the parent hears of the closing. They are null if
        // something has been made already, so its name does not turn up in the next opening.
        props.onClose()
      }}
      title={t(`${words}.create.title`)}
      size="lg"
      footer={
        <div className="flex flex-wrap items-center justify-end gap-2">
          {/* In sight however far the form was scrolled. */}
          {error && (
            <Callout tone="error" role="alert" className="mb-1 w-full">
              {error}
              {progress && <p className="text-muted">{t('project.create.repository.retryHint')}</p>}
            </Callout>
          )}
          {plan.local?.does === 'link' && form.source === 'github' && !progress && (
            <div className="mb-1 w-full empty:hidden">
              <LinkedElsewhere links={clone?.projectLinks} workspaceId={creation.workspaceId} />
            </div>
          )}
          {!isCase && (
            <Button variant="ghost" className="mr-auto" disabled={isLocked} onClick={props.onImport}>
              {t('dashboard.importProject')}
            </Button>
          )}
          <Button
            variant="ghost"
            onClick={() => {
              // This button is a deliberate choice, unlike Escape, so the words are dropped. While
              // submitting it reads as close instead of cancel: the work goes on, as Openings
              // keeps the dialog mounted.
              onWords(null)
              props.onClose()
            }}
          >
            {t(isSubmitting ? 'common.close' : 'common.cancel')}
          </Button>
          <Button
            type="submit"
            form={formId}
            data-testid="project-create-submit"
            disabled={!creation.canSubmit}
            aria-busy={isSubmitting}
          >
            {(isSubmitting || creation.isDone) && <Spinner />}
            {t(label)}
          </Button>
        </div>
      }
    >
      {/* oxlint-disable-next-line jsx-a11y/no-noninteractive-element-interactions -- shortcuts of its fields */}
      <form
        id={formId}
        className="grid gap-4"
        onKeyDown={onKeyDown}
        onSubmit={(event) => {
          // The browser would otherwise load a new page on submit. The button in the footer lies
          // outside the form and reaches this handler through its form attribute.
          event.preventDefault()
          submit()
        }}
      >
        <ChoiceCards
          legend={t('workUnit.create.type')}
          choices={[
            { value: 'project', icon: LayoutDashboard, title: t('workUnit.project'), hint: t('workUnit.projectHint') },
            { value: 'case', icon: Briefcase, title: t('workUnit.case'), hint: t('workUnit.caseHint') },
          ]}
          chosen={form.kind}
          disabled={isLocked}
          onChoose={(kind) => change(withKind(form, kind))}
        />
        {!isCase && <Source {...creation} />}
        <Input
          autoFocus
          data-testid="project-name-input"
          label={t(`${words}.create.name`)}
          placeholder={t(`${words}.create.namePlaceholder`)}
          value={form.name}
          onChange={({ target }) => change(withName(form, target.value))}
        />
        <Textarea
          label={t(`${words}.create.description`)}
          placeholder={t(`${words}.create.descriptionPlaceholder`)}
          value={form.description}
          onChange={({ target }) => change(withDescription(form, target.value))}
        />
        {isCase && <CaseFields {...creation} />}
        {!isCase && form.source === 'github' && form.repository && creation.desktop && <CloneOption {...creation} />}
        {!isCase && form.source === 'blank' && <BlankExtras {...creation} />}
        <MembersAndDeadline
          {...creation}
          currentUserId={userId}
          disabled={isSubmitting}
          onChange={(changes) => change({ ...form, ...changes })}
        />
      </form>
    </Modal>
  )
}

/**
 * Begins anew at each opening, with the words of one that was closed by a slip or a reload. One that was left while it creates goes
 * on, since half a project would be left behind, and shows again what it does or why it failed.
 */
function Openings(props: Slots['createProject']) {
  // Kept here and not in the dialog, because it takes part in deciding whether the dialog may be
  // replaced.
  const [isSubmitting, setSubmitting] = useState(false)
  // Set when a creation fails while the dialog is out of sight. It holds that dialog, with its
  // error, until the person opens it again.
  const [hasFailedAway, setFailedAway] = useState(false)
  const { words, keep, leave } = useKeptWords(`${props.orgSlug}/${props.wsSlug}`)
  // Once the dialog is in sight the flag has done its work. Dropping it does not end the opening,
  // since props.isOpen is true by then; closing afterwards does.
  if (hasFailedAway && props.isOpen) setFailedAway(false)
  // Open here means alive, not visible. While the parent has closed it but work or an unseen
  // failure remains, isLeft below becomes true and the dialog hides its modal without losing its
  // state.
  const isOpen = props.isOpen || isSubmitting || hasFailedAway
  const [opening, setOpening] = useState({ isOpen: false, number: 0 })
  // The number rises only when isOpen goes from false to true. The first opening gives 1, closing
  // leaves 1, and the next gives 2, a new key that mounts a fresh dialog. Closed and opened again
  // during a submit, isOpen stays true and so does the key. State is set during render, so the
  // comparison is needed to stop it from looping.
  if (opening.isOpen !== isOpen) setOpening({ isOpen, number: opening.number + (isOpen ? 1 : 0) })
  // Before the first opening nothing is mounted, so useCreation does not run either. After a
  // closing the dialog stays mounted, but closed, until the next number replaces it.
  if (!opening.number) return null
  return (
    <CreateProjectDialog
      key={opening.number}
      {...props}
      {...(words &&
        !props.initialName &&
        !props.initialDescription && { initialName: words.name, initialDescription: words.description })}
      onType={keep}
      onWords={leave}
      onCreated={(project) => {
        // What was written has become a project, so the kept words go before the parent is told,
        // which may leave this page.
        leave(null)
        props.onCreated(project)
      }}
      isOpen={isOpen}
      isSubmitting={isSubmitting}
      setSubmitting={setSubmitting}
      isLeft={isOpen && !props.isOpen}
      onFailedAway={() => setFailedAway(true)}
    />
  )
}

/** Each workspace and each person has its own. */
export default function CreateProjectModal(props: Slots['createProject']) {
  // The id goes into the key below, so another person or workspace mounts Openings anew and its
  // number and flags start over. Without a user that last part of the key is empty.
  const userId = useAuth().user?.id
  return <Openings key={[props.orgSlug, props.wsSlug, userId].join('/')} {...props} />
}
