import type { Id } from '#server/read'
import type { Form } from '#ui/form'

/** Gives each entry of a list a form of its own, as each is sent alone. */
export function formEach<Values extends object>(make: (id: Id) => Form<Values>) {
  const forms = new Map<string, Form<Values>>()
  return (id: Id) => {
    const form = forms.get(String(id)) ?? make(id)
    forms.set(String(id), form)
    return form
  }
}
