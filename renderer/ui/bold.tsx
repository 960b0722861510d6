/** A translated message whose words between strong tags show in bold. */
export const withBold = (message: string) =>
  message.split(/<\/?strong>/).map((part, at) => (at % 2 ? <strong key={part}>{part}</strong> : part))
