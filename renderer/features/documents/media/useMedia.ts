import { useInfiniteQuery, useQueryClient, type InfiniteData } from '@tanstack/react-query'
import { deleteMediaAsset, listMediaAssetsPage, type MediaAsset } from '../../../api/media.ts'
import { removeOnce } from '../../../ui/forms/change-once.ts'
import { uploadPictureOnce } from './upload.ts'

const PAGE = 60

type Page = Awaited<ReturnType<typeof listMediaAssetsPage>>
type Pages = InfiniteData<Page, string | undefined>

/** Of all lists of pictures of a workspace. */
export const mediaKey = (orgSlug: string, wsSlug: string) => ['media-assets', orgSlug, wsSlug]

export interface MediaPlace {
  orgSlug: string
  wsSlug: string
  /** Without it, the pictures of the whole workspace. */
  projectId?: string | undefined
}

const NONE: readonly MediaAsset[] = []

/** The pictures of a place, the newest first, a page after the other. */
export function useMedia({ orgSlug, wsSlug, projectId }: MediaPlace, query: string) {
  const queries = useQueryClient()
  const queryKey = [...mediaKey(orgSlug, wsSlug), projectId ?? null, query]
  const filter = { ...(projectId && { projectId }), ...(query && { q: query }), limit: PAGE }
  const { data, error, isFetching, isFetchingNextPage, isFetchNextPageError, hasNextPage, fetchNextPage, refetch } =
    useInfiniteQuery({
      queryKey,
      queryFn: ({ pageParam }) =>
        listMediaAssetsPage(orgSlug, wsSlug, { ...filter, ...(pageParam && { after: pageParam }) }),
      initialPageParam: undefined as string | undefined,
      getNextPageParam: ({ nextAfter }) => nextAfter ?? undefined,
    })
  const change = (by: number, items: (page: Page, at: number) => MediaAsset[]) => {
    // An older answer on its way would undo it; the first one is asked for anew.
    if (!queries.getQueryData(queryKey)) return void queries.resetQueries({ queryKey, exact: true })
    void queries.cancelQueries({ queryKey })
    queries.setQueryData<Pages>(
      queryKey,
      (pages) =>
        pages && {
          ...pages,
          pages: pages.pages.map((page, at) => ({
            ...page,
            items: items(page, at),
            total: page.total === null ? null : Math.max(0, page.total + by),
          })),
        },
    )
  }
  const known = new Map(data?.pages.flatMap((page) => page.items).map((asset) => [asset.id, asset]))
  return {
    items: data ? [...known.values()] : NONE,
    total: data?.pages[0]?.total ?? null,
    isLoading: !data && isFetching,
    /** Why there is nothing to show. */
    error: data ? null : error,
    /** Why the next page is not there. */
    nextError: isFetchNextPageError ? error : null,
    hasMore: hasNextPage,
    isLoadingMore: isFetchingNextPage,
    loadMore: () => void fetchNextPage(),
    reload: () => void refetch(),
    async upload(file: File) {
      const asset = await uploadPictureOnce(orgSlug, wsSlug, file, {
        ...(projectId && { projectId }),
        title: file.name,
      })
      change(1, (page, at) => (at === 0 ? [asset, ...page.items] : page.items))
    },
    async remove({ id, title }: MediaAsset) {
      // Its title finds it among thousands, unless too many are called the same.
      const read = async () => {
        const { items } = await listMediaAssetsPage(orgSlug, wsSlug, { ...filter, q: title })
        if (items.length >= PAGE) throw new Error('It may stand on a later page.')
        return items
      }
      await removeOnce(id, () => deleteMediaAsset(orgSlug, wsSlug, id), read)
      change(-1, (page) => page.items.filter((asset) => asset.id !== id))
    },
  }
}
