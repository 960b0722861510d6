/*
 * Renders the wizard's questions one below the other and hands each answer up with the id of its
 * question. Questions and answers come in with the run and no state is kept here, so what is shown
 * follows the caller's answers. A question about a project or a scope becomes a select over the
 * directory, and the others become a choice with an optional field for own words. Every answer
 * carries a text, since that is what the request is later built from.
 */
import type { AiWizardQuestion } from '../../../api/pipelines.ts'
import { useText } from '../../../core/i18n.ts'
import { Input } from '../../../ui/Input.tsx'
import { SelectField } from '../../../ui/select/SelectField.tsx'
import { AT_A_GLANCE, scopeLabel, type Directory } from '../availability/summary.ts'
import { ArrivedHeading } from './ArrivedHeading.tsx'
import { WizardChoice } from './WizardChoice.tsx'
import { wizardQuestionKind } from './questions.ts'
import type { useWizard, WizardAnswer } from './useWizard.ts'

interface Props {
  run: ReturnType<typeof useWizard>['run']
  directory: Directory
  onAnswer(questionId: string, answer: WizardAnswer): void
}

/**
 * Stands for own words in the list of options. The leading NUL character keeps it apart from
 * ordinary option ids, and it stays inside this component: onChange turns it into isCustom before
 * an answer leaves.
 */
const CUSTOM = '\u0000custom'
const LIST_HEIGHT = 260

interface QuestionProps {
  question: AiWizardQuestion
  answer: WizardAnswer | undefined
  directory: Directory
  onAnswer(answer: WizardAnswer): void
}

/** The words in which the cloud is told of a project or a board. */
function targetText(kind: 'project' | 'scope', id: string, { projects, scopes }: Directory) {
  // An id that is not in the directory gives an empty text, which later counts as no answer. A
  // project named Apollo with the id p1 gives "Target project: Apollo (projectId: p1)".
  if (kind === 'project') {
    const project = projects.find((one) => one.id === id)
    return project ? `Target project: ${project.name} (projectId: ${id})` : ''
  }
  const scope = scopes.find((one) => one.id === id)
  // The project may be missing from the directory even though the scope is there. Its part in the
  // brackets is then dropped and the scope is still named.
  const project = projects.find((one) => one.id === scope?.projectId)
  return scope ? `Target scope: ${scope.name} (scopeId: ${id}${project ? `, project: ${project.name}` : ''})` : ''
}

/**
 * A null, undefined or empty description is left out altogether, because spreading a falsy value
 * adds no property.
 */
const targetOption = (value: string, label: string, description: string | null | undefined) => ({
  value,
  label,
  ...(description && { description }),
})

function Question({ question, answer, directory, onAnswer }: QuestionProps) {
  const t = useText()
  const kind = wizardQuestionKind(question)
  const targets =
    kind === 'project'
      ? directory.projects.map(({ id, name, description }) => targetOption(id, name, description))
      : kind === 'scope'
        ? directory.scopes.map((scope) => targetOption(scope.id, scopeLabel(scope, directory), scope.description))
        : []
  // With nothing in the directory to pick from, a project or scope question falls through to the
  // choice below, so it can still be answered with its own options or in own words.
  if (kind !== 'choice' && targets.length)
    return (
      <div className="grid gap-1.5">
        <SelectField
          label={question.question}
          placeholder={t(
            kind === 'project'
              ? 'pipelines.aiWizard.selectProjectPlaceholder'
              : 'pipelines.aiWizard.selectScopePlaceholder',
          )}
          value={answer?.targetId ?? null}
          options={targets}
          searchable={targets.length > AT_A_GLANCE}
          dropdownMaxHeight={LIST_HEIGHT}
          onChange={(targetId) => onAnswer({ targetId, text: targetText(kind, targetId, directory) })}
        />
        <p className="text-xs text-muted">
          {t(kind === 'project' ? 'pipelines.aiWizard.selectProjectHint' : 'pipelines.aiWizard.selectScopeHint')}
        </p>
      </div>
    )
  // Own words are offered unless allowCustom is exactly false, so a question that leaves it
  // undefined gets the field too.
  const { options = [], allowCustom } = question
  return (
    <div className="grid gap-2">
      <WizardChoice
        label={question.question}
        columns={1}
        value={answer?.isCustom ? CUSTOM : answer?.optionId}
        options={[
          ...options.map(({ id, label, description, recommended }) => ({
            value: id,
            title: label,
            ...(description && { detail: description }),
            ...(recommended && { foot: t('pipelines.aiWizard.recommended') }),
          })),
          ...(allowCustom === false ? [] : [{ value: CUSTOM, title: t('pipelines.aiWizard.customAnswer') }]),
        ]}
        onChange={(id) => {
          // CUSTOM matches no option, so it ends in the second case and starts with an empty text.
          // An option whose value is missing or empty answers with its label.
          const option = options.find((one) => one.id === id)
          onAnswer(option ? { optionId: id, text: option.value || option.label } : { isCustom: true, text: '' })
        }}
      />
      {answer?.isCustom && (
        <Input
          aria-label={question.question}
          // oxlint-disable-next-line jsx-a11y/no-autofocus -- whoever chooses own words types them next
          autoFocus={!answer.text}
          placeholder={question.placeholder ?? t('pipelines.aiWizard.customPlaceholder')}
          value={answer.text}
          onChange={(event) => onAnswer({ isCustom: true, text: event.target.value })}
        />
      )}
    </div>
  )
}

/** What the AI wants to know first. Whatever is left out it decides by itself. */
export function WizardQuestions({ run: { questions, answers }, directory, onAnswer }: Props) {
  const t = useText()
  return (
    <section className="grid gap-4">
      <ArrivedHeading>{t('pipelines.aiWizard.questionsTitle')}</ArrivedHeading>
      {questions.map((question) => (
        <Question
          key={question.id}
          question={question}
          answer={answers[question.id]}
          directory={directory}
          onAnswer={(answer) => onAnswer(question.id, answer)}
        />
      ))}
    </section>
  )
}
