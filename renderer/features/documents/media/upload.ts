import { listMediaAssets, uploadMediaAsset } from '../../../api/media.ts'
import { makeOnce, markOfFile } from '../../../ui/forms/made-once.ts'

/** Puts a picture into the media library; an answer that got lost puts it there only once. */
export function uploadPictureOnce(
  orgSlug: string,
  wsSlug: string,
  file: File,
  place: { projectId?: string; title: string },
) {
  const { title, projectId } = place
  return makeOnce(
    ['picture', orgSlug, wsSlug, place, markOfFile(file)],
    () => uploadMediaAsset(orgSlug, wsSlug, file, place),
    {
      list: () => listMediaAssets(orgSlug, wsSlug, { ...(projectId && { projectId }), q: title }),
      isIt: (picture) => picture.title === title.trim() && picture.size === file.size,
    },
  )
}
