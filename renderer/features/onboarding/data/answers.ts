/*
 * Turns what people do on the slides into changes of the tunnel's state. Each handler reads the
 * current state through `state.get()` when it is called and writes through `change`, so handlers
 * made once do not work on old values. Changes to answers or optimization also ask `drafts` for a
 * refresh. Edits to assistants go through `editAssistants`, which drops the present draft instead.
 */
import type {
  AgentBlueprint,
  SetupWizardOptimization,
  SetupWizardOption,
  SetupWizardQuestion,
} from '../../../api/setup-wizard.ts'
import type { Store } from '../../../core/store.ts'
import { answersAfterChoice, answersAfterText } from '../logic/answering.ts'
import { DEFAULT_MEMORY } from '../logic/catalogue.ts'
import { deriveOptimization } from '../logic/optimization.ts'
import type { Change, Drafts } from './drafts.ts'
import type { TunnelState } from './state.ts'

/**
 * Returns a new list and leaves the given one alone: toggling 'b' in ['a', 'b'] gives ['a'],
 * toggling 'c' appends it at the end.
 */
const toggled = <Item>(items: readonly Item[], item: Item) =>
  items.includes(item) ? items.filter((other) => other !== item) : [...items, item]

/** What people do on the slides. */
export function createHandlers(state: Pick<Store<TunnelState>, 'get'>, change: Change, drafts: Drafts) {
  /** The proposal no longer fits: the next preview asks for one with these assistants. */
  const editAssistants = (edit: (all: readonly AgentBlueprint[]) => readonly AgentBlueprint[]) =>
    change({ areAssistantsEdited: true, draft: undefined, agentBlueprints: edit(state.get().agentBlueprints) })
  // `edit` returns only the fields to replace. Blueprints are matched by `templateId`, so an id
  // that is not in the list alters no blueprint, yet the set still counts as edited.
  const editAssistant = (templateId: string, edit: (blueprint: AgentBlueprint) => Partial<AgentBlueprint>) =>
    editAssistants((all) => all.map((each) => (each.templateId === templateId ? { ...each, ...edit(each) } : each)))

  return {
    onSelectOption(question: SetupWizardQuestion, option: SetupWizardOption) {
      const now = state.get()
      const answers = answersAfterChoice(now.questions, now.answers, question, option)
      // Another business domain starts the assistants afresh: they no longer count as edited, and
      // the open one is closed. Other questions leave both as they are.
      const isDomain = question.id === 'business_domain'
      change({
        answers,
        optimization: deriveOptimization(answers),
        ...(isDomain && { areAssistantsEdited: false, expandedAssistant: null }),
      })
      // Comes after `change`, so that the refresh is asked for once the new answers are in the
      // state.
      drafts.refreshSoon()
    },
    // Typed text replaces the answers only; the optimization is left as it stands, unlike after
    // choosing an option.
    onCustomAnswer(question: SetupWizardQuestion, text: string) {
      change({ answers: answersAfterText(state.get().answers, question, text) })
      drafts.refreshSoon()
    },
    // Merges the patch into the current optimization. Choosing an option later derives the whole
    // of it again from the answers, which replaces what was set here.
    onOptimizationChange(patch: Partial<SetupWizardOptimization>) {
      change({ optimization: { ...state.get().optimization, ...patch } })
      drafts.refreshSoon()
    },
    onWorkflowAdvancedChange: (workflowAdvanced: boolean) => change({ workflowAdvanced }),
    // At most one assistant is open at a time: opening another replaces the id, and a second click
    // on the same one sets it to null.
    onToggleAssistantDetails: (templateId: string) =>
      change({ expandedAssistant: state.get().expandedAssistant === templateId ? null : templateId }),
    // A `templateId` may appear only once, since the edits find their blueprint by it. Adding one
    // that is already there keeps the list.
    onAgentAdd: (blueprint: AgentBlueprint) =>
      editAssistants((all) =>
        all.some(({ templateId }) => templateId === blueprint.templateId) ? all : [...all, blueprint],
      ),
    onAgentChange: (templateId: string, patch: Partial<AgentBlueprint>) => editAssistant(templateId, () => patch),
    onToggleSkill: (templateId: string, slug: string) =>
      editAssistant(templateId, ({ skillSlugs }) => ({ skillSlugs: toggled(skillSlugs, slug) })),
    // The primary rule is the first in the list. With no rules yet, the text becomes the only one;
    // otherwise the rest keep their order.
    onPrimaryRuleChange: (templateId: string, text: string) =>
      editAssistant(templateId, ({ rules }) => ({ rules: [text, ...rules.slice(1)] })),
    // Only the value of the first memory changes. If there is none, a copy of `DEFAULT_MEMORY`
    // supplies the other fields, and the shared default itself stays unaltered.
    onPrimaryMemoryChange: (templateId: string, value: string) =>
      editAssistant(templateId, ({ memories: [first = DEFAULT_MEMORY, ...others] }) => ({
        memories: [{ ...first, value }, ...others],
      })),
    // Builds a new set instead of altering the one in the state, so the previous state keeps its
    // own selection.
    onToggleBlock: (blockId: string) =>
      change({ selectedBlocks: new Set(toggled([...state.get().selectedBlocks], blockId)) }),
    onShowDetailsChange: (showDetails: boolean) => change({ showDetails }),
  }
}
export type OnboardingHandlers = ReturnType<typeof createHandlers>
