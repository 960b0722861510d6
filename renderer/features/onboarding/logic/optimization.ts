/*
 * Derives four modes of working together from the answers. The main business domain and the use of
 * the workspace set the workflow, while domain and automation level set the routing. Review and
 * handoff follow from autonomy, sensitivity, automation and domain, with the more cautious sign
 * tested first unless autonomy is unrestricted.
 */
import type { SetupWizardOptimization } from '../../../api/setup-wizard.ts'
import type { Answers } from './catalogue.ts'
import { splitAtCommas } from './options.ts'

type Mode<Name extends keyof SetupWizardOptimization> = SetupWizardOptimization[Name]

function workflowPreset(domain: string | undefined, use: string): Mode<'workflowPreset'> {
  if (domain === 'tech') return 'agentic_sprint'
  if (domain === 'finance' || domain === 'support') return 'lean_review'
  // Any other domain ends here, so the use of the workspace matters only when no domain is chosen.
  if (domain || use === 'client_delivery') return 'delivery_control'
  return use === 'ops_team' ? 'lean_review' : 'agentic_sprint'
}

function agentRoutingMode(domain: string | undefined, isGuarded: boolean): Mode<'agentRoutingMode'> {
  if (isGuarded) return 'cost_guarded'
  return domain === 'legal' || domain === 'tech' ? 'specialized' : 'balanced'
}

/** How agents share the work, as the answers suggest it. */
export function deriveOptimization(answers: Answers): SetupWizardOptimization {
  const chosen = (questionId: string) => answers[questionId]?.selectedOptionId ?? answers[questionId]?.answer ?? ''
  const of = answers['business_domain']
  // Only the main domain counts: 'legal,finance' gives 'legal'. Without an answer the list is
  // empty and domain is undefined.
  const [domain] = splitAtCommas(of?.selectedOptionId ?? of?.selectedOptionIds?.[0] ?? of?.answer)
  const sensitivity = chosen('sensitivity_level')
  const automation = chosen('automation_level')
  const [isGuarded, isFast] = [automation === 'guarded', automation === 'fast']
  const common = {
    workflowPreset: workflowPreset(domain, chosen('workspace_use')),
    agentRoutingMode: agentRoutingMode(domain, isGuarded),
  }
  // Returns before sensitivity is looked at, so even regulated data gets minimal review here.
  if (chosen('autonomy_scope') === 'act_unrestricted')
    return { ...common, reviewGateMode: 'minimal', handoffMode: 'automatic_low_risk' }

  const isStrict = sensitivity === 'confidential' || sensitivity === 'regulated' || isGuarded
  // Speed lifts the caution of the domain, but not that of regulated data.
  const isCareful = domain !== undefined && ['legal', 'finance', 'hr'].includes(domain) && !isFast
  const byHand = sensitivity === 'regulated' || isGuarded || isCareful
  // Confidential data with fast automation gets strict review but automatic handoff, since
  // confidentiality alone doesn't call for handoff by hand.
  return {
    ...common,
    reviewGateMode: isStrict ? 'strict' : isFast ? 'minimal' : 'standard',
    handoffMode: byHand ? 'manual' : isFast ? 'automatic_low_risk' : 'suggested',
  }
}
