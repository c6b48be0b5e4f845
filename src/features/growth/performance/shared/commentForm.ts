import type { AnyView } from '#frame/view'
import { Form } from '#ui/form'
import { commentFault } from './comments'

/** A comment that is being written. With `keepAs` it waits where the user looks at something else before. */
export const commentForm = (host: AnyView, keepAs?: () => string | undefined) =>
  new Form(host, { text: '' }, ({ text }) => ({ text: commentFault(text) }), {
    keepAs,
  })
