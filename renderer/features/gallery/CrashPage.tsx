/** Fails on purpose: shows what people see when a screen breaks, and that the rest goes on. */
export default function CrashPage(): never {
  throw new Error('This screen breaks on purpose')
}
