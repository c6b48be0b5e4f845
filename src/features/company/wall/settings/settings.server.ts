import { map, optional, type Read, record, rowsWith, text, unread, yes } from '#server/read'
import { needed } from '#server/reason'
import { addsTo, harmless } from '#server/servers'
import { wallService } from '../wallService'

const category = record({ categoryId: text, categoryDescription: text })
export type WallCategory = Read<typeof category>

export const getCategoryList = () =>
  wallService.list('getCategoryList', undefined, rowsWith('categoryId', category))

/** The categories to choose from: those that the wall's settings name, or all where they name none. */
export const offered = (all: WallCategory[] = [], config?: { categories: string[] }) =>
  all
    .filter(({ categoryId }) => !config?.categories.length || config.categories.includes(categoryId))
    .map(({ categoryId, categoryDescription }) => ({ value: categoryId, label: categoryDescription }))

export const createCategory = (categoryDescription: string) =>
  wallService.post(
    'createCategory',
    { categoryDescription },
    unread,
    addsTo(getCategoryList, { categoryDescription }),
  )

export const deleteCategory = ({ categoryId }: WallCategory) =>
  wallService.post('deleteCategory', { categoryId: Number(categoryId) }, unread, harmless)

const bit = map(yes, Number)

/** Lists are written with commas. An empty list or count sets no limit. */
const socialWallConfig = record({
  contentTypes: text,
  commentOrg: bit,
  rnrConfig: bit,
  spamLength: text,
  postLength: text,
  userAndRoles: text,
  postAccess: text,
  categories: text,
})
export type SocialWallConfig = Read<typeof socialWallConfig>

export const blankConfig = socialWallConfig({})

const configDetails = record({
  config: optional(socialWallConfig),
  roles: rowsWith('roleId', record({ roleId: text, roleName: text })),
})

/** Undefined where the wall has no settings yet. */
export const getConfigDetails = () =>
  wallService.get('getConfigDetails', undefined, optional(configDetails), needed)

export const saveConfigDetails = (config: SocialWallConfig) =>
  wallService.post('saveConfigDetails', config, unread, harmless)
