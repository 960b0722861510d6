/*
 * Gives each channel key the icon its section is headed with.
 */
import { AtSign, Mail, Megaphone, MessagesSquare } from 'lucide-react'

export const CHANNEL_ICONS = { email: Mail, x: AtSign, discord: MessagesSquare, announcement: Megaphone }
