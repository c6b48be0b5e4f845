import { tell } from '#frame/popups'
import type { Form } from './form'

export type Refusal = [message: string, title?: string]

/**
 * Asks whether the user's choice may stand, while they go on. Where it may not, or nobody can say, the field is emptied
 * with those that follow from it, unless it holds another choice by then. `refusal` gives the words for it, and their title.
 */
export async function judge<Values extends object>(
  form: Form<Values>,
  [name, ...following]: [keyof Values, ...(keyof Values)[]],
  refusal: () => Promise<Refusal | undefined>,
) {
  const chosen = form.values[name]
  const takeBack = () => {
    const isStill = form.values[name] === chosen
    const emptied = Object.fromEntries([name, ...following].map(one => [one, '']))
    if (isStill) form.set(emptied as Partial<Values>)
    return isStill
  }
  const words = await refusal().catch(error => {
    takeBack()
    throw error
  })
  if (words && takeBack()) await tell(...words)
}
