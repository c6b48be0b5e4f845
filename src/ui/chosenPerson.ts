import { html, type TemplateResult } from 'lit'
import { inOneLine } from '#base/lines'
import { t } from '#base/translate'
import { avatar, faceOf } from './person'
import type { FoundPerson } from './personSearch'

/** One of the people chosen in a form, with a button that takes the person out again. */
export const chosenPerson = (
  { name, code, designation, photo }: FoundPerson,
  onRemove: () => void,
): TemplateResult => html`
  <div class="item px-0">
    ${avatar(name, faceOf(code, photo))}
    <span><b>${name}</b><small>${inOneLine(designation, code)}</small></span>
    <button class="btn btn-icon" type="button" data-word=${t('Remove')} aria-label=${`${t('Remove')} ${name}`} @click=${onRemove}>
      <i class="bi bi-x-lg"></i>
    </button>
  </div>`
