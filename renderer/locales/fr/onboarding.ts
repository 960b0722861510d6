import type en from '../en/onboarding.ts'

const texts: Record<keyof typeof en, string> = {
  'activation.title': 'Coder sur cet ordinateur',
}
export default texts
