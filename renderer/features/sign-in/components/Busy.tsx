import type { ReactNode } from 'react'
import { Spinner } from '../../../ui/Spinner.tsx'
import { Card, CardTitle } from './Card.tsx'
import { Mark } from './Mark.tsx'

/** Something is being done that needs nobody's help. */
export const Busy = ({ title, children }: { title: string; children?: ReactNode }) => (
  <Card role="status">
    <Mark icon={<Spinner />} />
    <CardTitle title={title}>{children}</CardTitle>
  </Card>
)
