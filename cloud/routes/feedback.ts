import type { Routes } from '../server/api.ts'
import { feedback } from '../people/feedback.ts'

const routes: Routes = (api, cloud) => {
  api.account.get('/feedback/counts', ({ user }) => ({
    unread: feedback(cloud).filter(({ userId, isAnswerUnread }) => userId === user.id && isAnswerUnread).length,
  }))
  api.account.patch('/feedback/read-all', ({ user }) => {
    for (const row of feedback(cloud).filter(({ userId }) => userId === user.id)) row.isAnswerUnread = false
  })
  api.admin.get('/feedback/counts', () => ({ unread: feedback(cloud).filter(({ isUnread }) => isUnread).length }))
  api.admin.patch('/feedback/read-all', () => {
    for (const row of feedback(cloud).all()) row.isUnread = false
  })
}
export default routes
