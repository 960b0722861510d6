/*
 * Shows one template in detail: its first tools, a button to apply it, and three sections that
 * unfold one at a time. Which section is open is not kept here: a press is reported through
 * `onSection`, and the owner hands back the new `section`. The body of the open one is drawn by
 * `Preview`, which picks its layout by the section's name. Texts and labels come from the helpers
 * in `templates.ts`, so that ids are turned into words in one place.
 */
import { useId } from 'react'
import type { AgentTemplate } from '../../../api/agent-templates.ts'
import { useText } from '../../../core/i18n.ts'
import { Badge } from '../../../ui/Badge.tsx'
import { Button } from '../../../ui/Button.tsx'
import { FoldMark } from '../../../ui/FoldMark.tsx'
import { Tag } from '../../../ui/layout/Tag.tsx'
import { humanizeId, templateWords, toolLabel } from './templates.ts'
import { TemplateIcon } from './TemplateIcon.tsx'

/**
 * The order here is the order on the card. Each name is also part of a text key and a key of
 * `counts`, so a new one needs a text, a count and a branch in `Preview`; without the branch it
 * would show the tools.
 */
const SECTIONS = ['tools', 'rules', 'skills'] as const
/**
 * Because of `as const` this is the union of the three names and not just `string`, which lets the
 * compiler check the keys built from them.
 */
export type TemplateSection = (typeof SECTIONS)[number]

function Preview({ template, section }: { template: AgentTemplate; section: TemplateSection }) {
  const t = useText()
  // Each rule's text is its React key, which relies on the rules of one template being different
  // from each other.
  if (section === 'rules')
    return (
      <ol className="grid list-decimal gap-1 pl-5 text-xs leading-4.5 wrap-anywhere text-muted">
        {templateWords(t, template).rules.map((rule) => (
          <li key={rule}>{rule}</li>
        ))}
      </ol>
    )
  if (section === 'skills')
    return (
      <div className="flex flex-wrap gap-1.5">
        {template.skills.map((skill) => (
          <Tag key={skill}>{humanizeId(skill)}</Tag>
        ))}
      </div>
    )
  // Tools are what is left after the two branches above. `required` and `decision` are
  // independent, so an optional tool can still be allowed; a decision other than `allow` gets the
  // warning colour.
  return (
    <ul className="grid gap-2">
      {template.toolRecommendations.map(({ toolId, required, decision }) => (
        <li key={toolId} className="flex items-center gap-2 text-xs leading-4.5">
          <span className="min-w-0 flex-1">
            <span className="block wrap-anywhere">{toolLabel(t, toolId)}</span>
            <span className="block text-muted">
              {t(required ? 'team.create.toolRequired' : 'team.create.toolOptional')}
            </span>
          </span>
          <Badge variant={decision === 'allow' ? 'success' : 'warning'}>
            {t(`team.create.toolDecision.${decision}`)}
          </Badge>
        </li>
      ))}
    </ul>
  )
}

interface Props {
  template: AgentTemplate
  /**
   * Null when all three are folded.
   */
  section: TemplateSection | null
  /**
   * Called with the pressed section whether it is open or not, so the owner has to do the folding.
   * In the picker, pressing `rules` while `rules` is open gives null, and pressing `tools` then
   * gives `tools`.
   */
  onSection(section: TemplateSection): void
  onApply(): void
}

/** What a template would make of an agent. */
export function TemplateCard({ template, section, onSection, onApply }: Props) {
  const t = useText()
  // Start of the ids that link each button to its body, such as the one ending in `-rules`. A
  // button names its body only while that is open, since a folded body is not on the page.
  const id = useId()
  const { name, description } = templateWords(t, template)
  // Totals for the section buttons, shown whether or not a section is open. They are looked up by
  // the names in `SECTIONS`, so the keys have to match those.
  const counts = {
    tools: template.toolRecommendations.length,
    rules: template.rules.length,
    skills: template.skills.length,
  }
  // A foretaste of three at most, in the template's own order. With five recommendations the card
  // lists the first three, while the tools button says five and unfolds them all; with none, the
  // whole block is left out.
  const first = template.toolRecommendations.slice(0, 3).map(({ toolId }) => toolLabel(t, toolId))
  return (
    <section aria-label={name} className="grid gap-3 rounded-lg border border-line bg-elevated p-4">
      <div className="flex items-center gap-3">
        <span className="grid size-10 shrink-0 place-items-center rounded-full bg-ai/15 text-ai">
          <TemplateIcon icon={template.icon} size={18} />
        </span>
        <h4 className="min-w-0 text-md leading-5 font-semibold wrap-anywhere">{name}</h4>
      </div>
      <p className="wrap-anywhere text-muted">{description}</p>
      <div className="flex flex-wrap gap-1.5">
        <Badge>
          {t(
            template.recommendedExecutionMode === 'local_desktop'
              ? 'team.create.localDesktop'
              : 'team.create.cloudReady',
          )}
        </Badge>
        {template.requiresLocalRepository && <Badge variant="warning">{t('team.create.repositoryRequired')}</Badge>}
      </div>
      {first.length > 0 && (
        <div className="text-xs leading-4.5">
          <p className="font-semibold text-muted">{t('team.create.recommendedAccess')}</p>
          <ul className="mt-1 wrap-anywhere">
            {first.map((label) => (
              <li key={label}>{label}</li>
            ))}
          </ul>
        </div>
      )}
      <Button onClick={onApply}>{t('team.create.useProfile')}</Button>
      <p className="text-xs leading-4.5 text-muted">{t('team.create.sensitiveApprovalNote')}</p>
      <div className="divide-y divide-line border-y border-line">
        {SECTIONS.map((one) => (
          <div key={one}>
            <button
              type="button"
              aria-expanded={one === section}
              aria-controls={one === section ? `${id}-${one}` : undefined}
              onClick={() => onSection(one)}
              className="flex min-h-9 w-full items-center gap-2 text-left text-xs leading-4 font-medium transition hover:text-accent-text"
            >
              <FoldMark isOpen={one === section} />
              {t(`team.create.preview.${one}`, { count: counts[one] })}
            </button>
            {one === section && (
              <div id={`${id}-${one}`} className="pb-3 pl-5.5">
                <Preview template={template} section={one} />
              </div>
            )}
          </div>
        ))}
      </div>
      {template.suggestedPlugins.length > 0 && (
        <p className="text-xs leading-4.5 text-muted">
          {t('team.create.integrationsRecommended', { plugins: template.suggestedPlugins.join(', ') })}
        </p>
      )}
    </section>
  )
}
