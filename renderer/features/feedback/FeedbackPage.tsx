import FeedbackInbox from './inbox/FeedbackInbox.tsx'

/** What the person said about the program, and what the team answered. */
export default function FeedbackPage() {
  return (
    <div className="mx-auto flex min-h-0 w-full max-w-320 flex-1 flex-col">
      <FeedbackInbox />
    </div>
  )
}
