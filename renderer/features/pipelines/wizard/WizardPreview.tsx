import { CircleCheck } from 'lucide-react'
import type { AiWorkflowDraftResult } from '../../../api/pipelines.ts'
import { textFor, useText } from '../../../core/i18n.ts'
import { Badge } from '../../../ui/Badge.tsx'
import { Callout } from '../../../ui/layout/Callout.tsx'
import { FigureTile } from '../../../ui/layout/FigureTile.tsx'
import { ACTION_TYPES } from '../catalogue/actions.ts'
import { stepKindStyle } from '../catalogue/kinds.ts'
import { ArrivedHeading } from './ArrivedHeading.tsx'
import { AI_WIZARD_COMPLEXITY_OPTIONS, AI_WIZARD_RECIPES, type Complexity, type RecipeId } from './recipes.ts'

interface Props {
  result: AiWorkflowDraftResult
  recipeId: RecipeId
  complexity: Complexity
}

const MOST_WARNINGS = 5

/** What the AI proposes, before anything of it is taken. */
export function WizardPreview({ result, recipeId, complexity }: Props) {
  const t = useText()
  const { stepCount, nodeTypes, actionTypes } = result.summary
  const recipe =
    AI_WIZARD_RECIPES.find(({ id }) => id === result.recipeId) ?? AI_WIZARD_RECIPES.find(({ id }) => id === recipeId)!
  const level = AI_WIZARD_COMPLEXITY_OPTIONS.find((known) => known === result.complexity) ?? complexity
  const actionName = (type: string) => {
    const key = Object.hasOwn(ACTION_TYPES, type) ? ACTION_TYPES[type as keyof typeof ACTION_TYPES] : undefined
    return key ? t(key) : type
  }
  return (
    <section className="grid gap-3 rounded-lg border border-ai/30 bg-ai/5 p-4">
      <div className="flex min-w-0 gap-2">
        <CircleCheck size={16} aria-hidden className="mt-0.5 shrink-0 text-success" />
        <div className="min-w-0">
          <ArrivedHeading className="truncate">{result.name}</ArrivedHeading>
          <p className="line-clamp-2 text-xs text-muted">{result.description}</p>
        </div>
      </div>
      <div className="flex flex-wrap gap-1.5">
        <Badge variant="ai">
          {t('pipelines.aiWizard.preview.recipe', { recipe: t(`pipelines.aiWizard.recipes.${recipe.key}.title`) })}
        </Badge>
        <Badge>
          {t('pipelines.aiWizard.preview.complexity', { complexity: t(`pipelines.aiWizard.complexity.${level}`) })}
        </Badge>
      </div>
      <div className="grid grid-cols-3 gap-2">
        <FigureTile label={t('pipelines.aiWizard.preview.steps')} value={stepCount} />
        <FigureTile label={t('pipelines.aiWizard.preview.nodes')} value={nodeTypes.length} />
        <FigureTile label={t('pipelines.aiWizard.preview.actions')} value={actionTypes.length} />
      </div>
      <div className="grid gap-1.5">
        <p className="text-xs text-muted">{t('pipelines.aiWizard.preview.nodeTypes')}</p>
        <div className="flex flex-wrap gap-1.5">
          {nodeTypes.map((kind) => {
            const { icon: Icon, color } = stepKindStyle(kind)
            return (
              <Badge key={kind}>
                <Icon aria-hidden style={{ color }} />
                {textFor(`pipelines.stepTypes.${kind}`, kind)}
              </Badge>
            )
          })}
        </div>
      </div>
      {actionTypes.length > 0 && (
        <div className="grid gap-1.5">
          <p className="text-xs text-muted">{t('pipelines.aiWizard.preview.actionTypes')}</p>
          <div className="flex flex-wrap gap-1.5">
            {actionTypes.map((type) => (
              <Badge key={type}>{actionName(type)}</Badge>
            ))}
          </div>
        </div>
      )}
      {result.warnings.length > 0 && (
        <Callout tone="warning">
          <p className="font-medium">{t('pipelines.aiWizard.preview.warnings')}</p>
          <ul className="list-disc pl-4">
            {result.warnings.slice(0, MOST_WARNINGS).map(({ code, message }) => (
              <li key={`${code} ${message}`}>{textFor(`pipelines.aiWizard.warningCodes.${code}`, message)}</li>
            ))}
          </ul>
        </Callout>
      )}
    </section>
  )
}
