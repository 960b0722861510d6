const DOTS = ['bg-rose', 'bg-blue', 'bg-emerald', 'bg-amber', 'bg-violet', 'bg-cyan'] as const

/** Tells neighbours in the list of projects apart, the same way wherever the list shows. */
export const projectDot = (index: number) => DOTS[index % DOTS.length]!
