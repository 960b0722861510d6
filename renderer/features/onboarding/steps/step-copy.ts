import type { Translate } from '../../../core/i18n.ts'
import type { TextKey } from '../../../core/texts.ts'

/** A text that only some domains have; empty for the others. */
const textIfAny = (t: Translate, key: string) => t(key as TextKey, { defaultValue: '' })

export const domainStepCopy = (t: Translate, domain: string | undefined, name: string, fallbackKey: TextKey) =>
  (domain && textIfAny(t, `onboarding.tunnel.domainCopy.${domain}.${name}`)) || t(fallbackKey)

/** What the answers of a step change later. */
export const stepImpactText = (t: Translate, domain: string | undefined, impactKey: string) =>
  (domain && textIfAny(t, `onboarding.tunnel.impact.${domain}.${impactKey}`)) ||
  textIfAny(t, `onboarding.tunnel.impact.default.${impactKey}`) ||
  undefined
