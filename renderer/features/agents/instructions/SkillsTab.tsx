/*
 * Lists the skills of a workspace beside the full text of one, with a button that gives it to the
 * agent or takes it away. Search, filter and choice are local state, while the library and the
 * assigned ids come from the caller. A toggle calls the server through the given functions; the
 * new state then arrives through the assigned set, so nothing here is switched ahead of the
 * answer. Failures are kept with the skill they belong to.
 */
import { Check, Plus, Sparkles } from 'lucide-react'
import { useState } from 'react'
import type { Skill } from '../../../api/skills.ts'
import { safeErrorMessage } from '../../../core/errors.ts'
import { useText } from '../../../core/i18n.ts'
import { Badge } from '../../../ui/Badge.tsx'
import { Button } from '../../../ui/Button.tsx'
import { Callout } from '../../../ui/layout/Callout.tsx'
import { FilterChip } from '../../../ui/layout/FilterChip.tsx'
import { PaneEmpty } from '../../../ui/layout/PaneState.tsx'
import { ScrollArea } from '../../../ui/layout/ScrollArea.tsx'
import { SearchField } from '../../../ui/layout/SearchField.tsx'
import { SectionHeading } from '../../../ui/layout/SectionHeading.tsx'
import { SplitView } from '../../../ui/layout/SplitView.tsx'
import { List } from '../../../ui/rows/List.tsx'
import { Spinner } from '../../../ui/Spinner.tsx'
import { useBusyIds } from '../../../ui/behaviour/useBusyIds.ts'
import { BuiltinBadge } from '../skills/SkillRow.tsx'
import type { AgentSkills, SkillsOfAgent } from './agent-instructions.ts'

interface Props {
  skills: AgentSkills
  /**
   * Only the two calls that change the assignment; what is assigned is read from the skills.
   */
  hold: Pick<SkillsOfAgent, 'assign' | 'unassign'>
  mayEdit: boolean
}

interface DetailProps {
  skill: Skill
  isHeld: boolean
  isPending: boolean
  mayEdit: boolean
  onToggle(): void
}

/**
 * While a request runs the button is marked busy but not disabled, so it can still be clicked; the
 * toggle handler ignores such clicks. Only a lack of permission disables it, and the text stays
 * readable then.
 */
function SkillText({ skill, isHeld, isPending, mayEdit, onToggle }: DetailProps) {
  const t = useText()
  return (
    <ScrollArea place={`agent skill ${skill.id}`} label={skill.name} className="p-5">
      <div className="grid gap-4">
        <div className="grid gap-2">
          <SectionHeading title={skill.name} level={3}>
            {skill.isBuiltin ? <BuiltinBadge /> : <Badge>{t('agent.instructions.skills.workspace')}</Badge>}
          </SectionHeading>
          {skill.description && <p className="wrap-anywhere text-muted">{skill.description}</p>}
          <Button
            className="justify-self-start"
            variant={isHeld ? 'secondary' : 'primary'}
            disabled={!mayEdit}
            aria-busy={isPending}
            aria-pressed={isHeld}
            onClick={onToggle}
          >
            {isPending ? <Spinner /> : isHeld ? <Check size={14} aria-hidden /> : <Plus size={14} aria-hidden />}
            {t(isHeld ? 'agent.instructions.skills.enabled' : 'agent.instructions.skills.enable')}
          </Button>
        </div>
        <section className="rounded-lg border border-line bg-base">
          <h4 className="flex items-center gap-3 border-b border-line px-3 py-2 text-xs leading-4 font-semibold text-muted">
            {t('agent.instructions.skills.instructions')}
            <span className="truncate font-mono font-normal">{skill.slug}</span>
          </h4>
          <pre className="p-3 font-mono text-xs leading-4.5 wrap-anywhere whitespace-pre-wrap select-text">
            {skill.prompt}
          </pre>
        </section>
      </div>
    </ScrollArea>
  )
}

/**
 * The dot of an assigned skill carries a label, because its colour alone tells a screen reader
 * nothing. The other dot is hidden, so only assigned rows have something announced.
 */
function SkillLine({ skill, isHeld }: Pick<DetailProps, 'skill' | 'isHeld'>) {
  const t = useText()
  return (
    <>
      <span className="flex min-w-0 items-center gap-2 leading-4.5 font-medium">
        <span className="min-w-0 flex-1 truncate">{skill.name}</span>
        {isHeld ? (
          <i
            role="img"
            aria-label={t('agent.instructions.skills.enabled')}
            className="size-2 shrink-0 rounded-full bg-success"
          />
        ) : (
          <i aria-hidden className="size-2 shrink-0 rounded-full bg-line-strong" />
        )}
      </span>
      <span className="block truncate text-xs leading-4.5 text-muted">{skill.description}</span>
    </>
  )
}

/** The skills of the workspace, each to be read before the agent gets it. */
export function SkillsTab({ skills: { library, assigned }, hold, mayEdit }: Props) {
  const t = useText()
  const [search, setSearch] = useState('')
  const [isHeldOnly, setHeldOnly] = useState(false)
  // Null until somebody picks a row; until then the first choice below applies.
  const [pickedId, setPickedId] = useState<string | null>(null)
  const { isBusy, during } = useBusyIds()
  const [failure, setFailure] = useState<{ skillId: string; message: string } | null>(null)
  // Worked out once, on mounting: the first assigned skill, or else the first of the library. With
  // a, b, c and b assigned, b is shown. If b is then taken away it stays on screen, where a fresh
  // calculation would jump to a.
  const [firstId] = useState(() => (library.find(({ id }) => assigned.has(id)) ?? library[0])?.id)
  // Looked up in the library at each render, so a reloaded skill shows its new text. If the id has
  // gone, the first skill takes its place; undefined is left only for an empty library.
  const picked = library.find(({ id }) => id === (pickedId ?? firstId)) ?? library[0]

  const words = search.trim().toLowerCase()
  // Filters the list but not the shown skill: taking one away with the filter on removes its row
  // and leaves its text open. The fields are joined by spaces, so 'lint code' finds a skill named
  // Lint whose description begins with code.
  const found = library.filter(
    ({ id, name, description, slug }) =>
      (!isHeldOnly || assigned.has(id)) && `${name} ${description} ${slug}`.toLowerCase().includes(words),
  )
  const toggle = async ({ id }: Skill) => {
    // Keeps a second click from sending another request for the same skill; other skills can be
    // toggled meanwhile.
    if (isBusy(id)) return
    // Read before the request, so that the call and the wording of its error agree even if the set
    // changes meanwhile.
    const isHeld = assigned.has(id)
    setFailure(null)
    try {
      // The chosen function is called without its object, so assign and unassign must not rely on
      // this.
      await during(id, () => (isHeld ? hold.unassign : hold.assign)(id))
    } catch (error) {
      const message = safeErrorMessage(error, t(isHeld ? 'api.skills.unassignError' : 'api.skills.assignError'))
      // The id is stored along because another skill may have been picked while the request ran.
      // The message shows only beside its own skill, and stays until the next toggle starts.
      setFailure({ skillId: id, message })
    }
  }
  // The toggle catches its own failures, which is why its promise can be dropped in the click
  // handler.
  return (
    <SplitView
      width={280}
      isNarrow={false}
      isDetailOpen
      listLabel={t('agent.section.skills')}
      detailLabel={t('agent.instructions.skills.instructions')}
      list={
        <>
          <div className="grid justify-items-start gap-2 p-3">
            <SearchField
              className="w-full"
              label={t('agent.instructions.skills.search')}
              value={search}
              onChange={setSearch}
            />
            <FilterChip isOn={isHeldOnly} onChange={setHeldOnly}>
              {t('agent.instructions.skills.assignedOnly')}
            </FilterChip>
          </div>
          {found.length === 0 && <p className="px-5 text-muted">{t('agent.instructions.skills.empty')}</p>}
          <div className="min-h-0 flex-1 [--ground:var(--quillon-surface)]">
            <List
              label={t('agent.section.skills')}
              place={`skills of an agent ${isHeldOnly} ${words}`}
              rows={found}
              nameOf={({ name }) => name}
              rowHeight={52}
              currentId={picked?.id}
              onOpen={({ id }) => setPickedId(id)}
            >
              {(skill) => <SkillLine skill={skill} isHeld={assigned.has(skill.id)} />}
            </List>
          </div>
        </>
      }
    >
      {failure && failure.skillId === picked?.id && (
        <Callout tone="error" role="alert" className="mx-5 mt-4">
          {failure.message}
        </Callout>
      )}
      {picked ? (
        <SkillText
          skill={picked}
          isHeld={assigned.has(picked.id)}
          isPending={isBusy(picked.id)}
          mayEdit={mayEdit}
          onToggle={() => void toggle(picked)}
        />
      ) : (
        <PaneEmpty icon={<Sparkles aria-hidden />} title={t('agent.instructions.skills.empty')} />
      )}
    </SplitView>
  )
}
