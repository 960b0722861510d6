import type { FocusEvent } from 'react'
import { pellLookAt } from '../../../core/persona.ts'

/** The persona reads along while somebody writes an e-mail… */
export const lookAtField = ({ currentTarget }: FocusEvent) => pellLookAt(currentTarget, { ancre: 'droite', dy: -34 })

/** …and looks away from a password. */
export const lookAway = () => pellLookAt(document.querySelector('[data-pell-bulle] h2'), { ancre: 'droite' })
