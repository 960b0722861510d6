import { Pencil, Trash2 } from 'lucide-react'
import { IconButton } from '../../../ui/IconButton.tsx'

interface Props {
  /** The entry's name. */
  about: string
  renameLabel: string
  deleteLabel: string
  onRename: (() => void) | undefined
  onDelete: (() => void) | undefined
  className?: string
}

/** What can be done to a board or a view, shown when the `group` around it is pointed at. */
export const EntryActions = ({ about, renameLabel, deleteLabel, onRename, onDelete, className = '' }: Props) => (
  <div
    className={`flex opacity-0 group-focus-within:opacity-100 group-hover:opacity-100 max-sm:opacity-100 pointer-coarse:opacity-100 ${className}`}
  >
    {onRename && <IconButton icon={<Pencil />} label={renameLabel} about={about} size="sm" onClick={onRename} />}
    {onDelete && <IconButton icon={<Trash2 />} label={deleteLabel} about={about} size="sm" onClick={onDelete} />}
  </div>
)
