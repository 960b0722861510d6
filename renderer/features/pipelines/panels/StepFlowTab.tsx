/*
 * Shows how a step is wired into the pipeline: where control comes from and where it goes. Links
 * are stored on the step they leave, so predecessors are found by searching the other steps for
 * this index. A step with several predecessors also gets the setting for how they are combined.
 * Deciding steps show one row per branch, other steps a single row of targets, and each linked
 * step is a chip that opens its panel.
 */
import type { ReactNode } from 'react'
import type { PipelineStep } from '../../../api/pipeline-steps.ts'
import { useText } from '../../../core/i18n.ts'
import { NumberField } from '../../../ui/fields/NumberField.tsx'
import { Tag } from '../../../ui/layout/Tag.tsx'
import type { Hue } from '../../../ui/format/hues.ts'
import { INCOMING_MODES, type IncomingMode } from '../catalogue/incoming.ts'
import { ChoiceCards } from '../fields/ChoiceCards.tsx'
import { Reading, useCanEdit } from '../fields/reading.tsx'
import { branchSteps, END_STEP_INDEX, entryStepIndices, stepOutgoingTargets, type Steps } from '../model/links.ts'
import type { SettingsProps } from './settings/props.ts'
import { NotLinked, StepLinkChip } from './StepLinkChip.tsx'

/** The ways out of steps that decide something. */
const BRANCHES = {
  condition: [
    ['true', 'pipelines.conditions.true', 'emerald'],
    ['false', 'pipelines.conditions.false', 'rose'],
  ],
  loop: [
    ['loop', 'pipelines.branches.loop', 'cyan'],
    ['done', 'pipelines.branches.done', 'emerald'],
  ],
  approval_gate: [
    ['approved', 'pipelines.branches.approved', 'emerald'],
    ['rejected', 'pipelines.branches.rejected', 'rose'],
  ],
} as const
/**
 * Object.hasOwn keeps inherited names such as "toString" from passing as a kind. The type guard
 * lets BRANCHES be indexed by the kind afterwards.
 */
const isBranching = (kind: string): kind is keyof typeof BRANCHES => Object.hasOwn(BRANCHES, kind)

/**
 * Finds the neighbours of a step by index. With links 0 to 2 and 1 to 2, index 2 has predecessors
 * [0, 1]; a step that links here twice is still listed once. A link to itself is left out of the
 * predecessors but stays among the targets. Targets that aren't in the list, such as links to
 * removed steps, are dropped, and an index without a step has no targets.
 */
export function connectionsOf(steps: Steps, index: number) {
  const step = steps[index]
  const predecessors = steps.flatMap((other, from) =>
    from !== index && stepOutgoingTargets(other).includes(index) ? from : [],
  )
  return { predecessors, targets: step ? stepOutgoingTargets(step).filter((to) => to in steps) : [] }
}

/**
 * The cards appear in the key order of the catalogue.
 */
const MODES = Object.keys(INCOMING_MODES) as IncomingMode[]

function IncomingSettings({ step, update }: SettingsProps<PipelineStep>) {
  const t = useText()
  // The defaults are only displayed: a step without these fields stays as it is until the user
  // changes one.
  const { incomingMode = 'any', incomingLimit = 1 } = step
  const canEdit = useCanEdit()
  const limit = t('pipelines.editor.incomingLimit')
  return (
    <>
      <ChoiceCards
        label={t('pipelines.editor.incomingModeFriendly')}
        value={incomingMode}
        cards={MODES.map((value) => {
          // The description is looked up by the label's key plus "Description", so a new mode
          // needs both texts.
          const { icon: Icon, label } = INCOMING_MODES[value]
          return { value, label: t(label), description: t(`${label}Description`), icon: <Icon aria-hidden /> }
        })}
        onChange={(chosen) => update({ incomingMode: chosen })}
      />
      {incomingMode === 'first_n' &&
        (canEdit ? (
          <NumberField
            label={limit}
            isWhole
            min={1}
            value={incomingLimit}
            onChange={(next) => update({ incomingLimit: next })}
          />
        ) : (
          <Reading label={limit}>{String(incomingLimit)}</Reading>
        ))}
    </>
  )
}

const Row = ({ name, hue, children }: { name: string; hue: Hue; children: ReactNode }) => (
  <div className="flex items-start gap-2">
    <Tag hue={hue} className="mt-1.25 max-w-32 shrink-0">
      {name}
    </Tag>
    <div className="flex min-h-8 min-w-0 flex-wrap items-center gap-1.5">{children}</div>
  </div>
)

/** What leads to a step, and where it leads. */
export function StepFlowTab(props: SettingsProps<PipelineStep>) {
  const { step, index, host } = props
  const t = useText()
  const { steps } = host
  const { predecessors, targets } = connectionsOf(steps, index)
  const isStart = entryStepIndices(steps).includes(index)
  const kind = step.type
  const chips = (indices: readonly number[]) =>
    // Both answers of a condition may lead to one step, and one answer to it twice.
    indices.map((to, at) => <StepLinkChip key={`${to} ${at}`} index={to} {...host} />)
  // With several predecessors the mode cards appear instead of this row, unless the step is also
  // an entry. In that case the start tag and the chips are shown as well.
  const hasIncoming = isStart || predecessors.length === 1
  const ends = (way: readonly number[]) =>
    way.includes(END_STEP_INDEX) && <Tag hue="slate">{t('pipelines.editor.endNode')}</Tag>
  // Branching steps mark the end in the row of the branch that leads there, so the common tag is
  // only for the other kinds. It reads the unfiltered targets, because connectionsOf keeps only
  // those that are in the list.
  const endsHere = !isBranching(kind) && ends(stepOutgoingTargets(step))
  // A branching step keeps this part even with nothing linked, so that its open branches can be
  // seen.
  const hasOutgoing = isBranching(kind) || targets.length > 0 || endsHere
  return (
    <>
      {predecessors.length > 1 && <IncomingSettings {...props} />}
      {(hasIncoming || hasOutgoing) && (
        <section className="grid gap-3">
          <h3 className="leading-5 font-semibold">{t('pipelines.editor.connectedSteps')}</h3>
          {hasIncoming && (
            <div className="grid gap-1.5">
              <p className="text-2xs leading-4 font-semibold text-faint">{t('pipelines.editor.incoming')}</p>
              <div className="flex flex-wrap items-center gap-1.5">
                {isStart && <Tag hue="emerald">{t('pipelines.editor.startNode')}</Tag>}
                {chips(predecessors)}
              </div>
            </div>
          )}
          {hasOutgoing && (
            <div className="grid gap-1.5">
              <p className="text-2xs leading-4 font-semibold text-faint">{t('pipelines.editor.outgoing')}</p>
              {isBranching(kind) ? (
                BRANCHES[kind].map(([branch, name, hue]) => {
                  // Keeps the end marker, which the next line filters out for the chips. A branch
                  // to step 3 and to the end shows a chip and the end tag; a branch with neither
                  // shows the not-linked text.
                  const way = branchSteps(step, branch)
                  const known = way.filter((to) => to in steps)
                  return (
                    <Row key={branch} name={t(name)} hue={hue}>
                      {chips(known)}
                      {ends(way) || (known.length === 0 && <NotLinked />)}
                    </Row>
                  )
                })
              ) : (
                <div className="flex flex-wrap items-center gap-1.5">
                  {chips(targets)}
                  {endsHere}
                </div>
              )}
            </div>
          )}
        </section>
      )}
    </>
  )
}
