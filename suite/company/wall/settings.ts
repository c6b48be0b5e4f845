/*
 * Tells a company's users what the social wall allows, and keeps its settings and categories.
 * Plain reads take the wall from wallOf; the handlers that show the whole config or change
 * something take it from wallToRun.
 */
import { idsIn } from '#suite/attributes'
import { type Answers, refuse } from '#suite/suite'
import { hasAccess, roles, wallToRun } from './rights'
import { wallOf } from './samples'

/**
 * The client is told these numbers with the config, and writing.ts checks posts against the same
 * object, so the two can't drift apart.
 */
export const limits = { ImageUploadLimit: 5, maxTextLength: 1000 }

export const microService: Answers['microService'] = {
  'socialWall/getConfigApi'(asking) {
    const { commentOrg, contentTypes, categories } = wallOf(asking.company).config
    return {
      ...limits,
      commentForAll: commentOrg,
      contentTypes,
      categories: categories || null,
      canRead: hasAccess(asking, 'userAndRoles'),
      canPost: hasAccess(asking, 'postAccess'),
    }
  },
  'socialWall/getConfigDetails': asking => ({
    config: wallToRun(asking).config,
    roles: roles.map(({ id, name }) => ({ roleId: id, roleName: name[0]!.toUpperCase() + name.slice(1) })),
  }),
  'socialWall/saveConfigDetails'(asking) {
    wallToRun(asking).config = asking.body
  },

  'socialWall/getCategoryList': ({ company }) => wallOf(company).categories,
  'socialWall/createCategory'(asking) {
    const wall = wallToRun(asking)
    // A missing name becomes an empty text here, as one of blanks does, and both are refused
    // below.
    const name = String(asking.body.categoryDescription ?? '').trim()
    if (!name) refuse('Please enter the name of the category.')
    if (wall.categories.some(one => one.categoryDescription.toLowerCase() === name.toLowerCase()))
      refuse('This category is there already.')
    // Posts draw on the same counter, so a category never shares its id with a post made here, nor
    // gets that of a deleted category.
    wall.categories.push({ categoryId: ++wall.lastId, categoryDescription: name })
  },
  'socialWall/deleteCategory'(asking) {
    const wall = wallToRun(asking)
    const { categoryId } = asking.body
    // A post keeps just the id of its category, so one that a post or the config still names has
    // to stay.
    const isOffered = idsIn(wall.config.categories).includes(categoryId)
    if (isOffered || wall.posts.some(post => post.categoryId === categoryId))
      refuse('This category is in use.')
    wall.categories = wall.categories.filter(one => one.categoryId !== categoryId)
  },
}
