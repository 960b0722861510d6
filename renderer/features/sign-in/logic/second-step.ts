import { useState } from 'react'
import type { CloudSignInReply } from '../../../api/auth.ts'
import { useAuth, type TwoFactorChallenge } from '../../../contexts/auth.tsx'
import { emitPellEvent } from '../../../core/persona.ts'
import type { Submission } from './submission.ts'

/** The second factor of a sign-in, from the challenge that asks for it to the code that ends it. */
export function useSecondStep(redirect: string, { submit, submitting, error, leave }: Submission) {
  const { completeTwoFactor, completeServerAuth } = useAuth()
  const [challenge, setChallenge] = useState<TwoFactorChallenge | null>(null)
  const [code, setCode] = useState('')

  const ask = (next: TwoFactorChallenge | null) => {
    setChallenge(next)
    setCode('')
  }
  return {
    ask,
    /** Goes on from what an outside provider's sign-in led to. */
    async follow({ requiresTwoFactor, twoFactorToken, user }: CloudSignInReply) {
      if (requiresTwoFactor && twoFactorToken) return ask({ twoFactorToken, email: user.email })
      emitPellEvent('cheer')
      await completeServerAuth(redirect)
    },
    /** What the form of the second step needs; null while none is asked for. */
    form: challenge && {
      email: challenge.email,
      code,
      submitting,
      error,
      onCodeChange: setCode,
      onSubmit: () =>
        submit(async () => {
          await completeTwoFactor(challenge.twoFactorToken, code.trim(), redirect)
          emitPellEvent('cheer')
        }, 'auth.login.2fa.errorDefault'),
      onBack() {
        ask(null)
        leave()
      },
    },
  }
}
