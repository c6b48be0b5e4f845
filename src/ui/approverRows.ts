/*
 * Builds a titled list of the people who decide on something, with face, name, code and level, and
 * leaves out the title too when the list is empty.
 */
import { html, nothing } from 'lit'
import { t } from '#base/translate'
import { avatar, faceOf } from './person'
import { section } from './section'

export interface ListedApprover {
  name: string
  code: string
  /**
   * Written behind the translated word and a hyphen, so "2" reads "Approver-2".
   */
  level: string
  photo?: string
}

/** Those who decide, level by level; nothing where nobody does. */
export const approverRows = (approvers: ListedApprover[], title = t('Approvers')) =>
  approvers.length
    ? section(
        { title },
        html`<ul class="list-group">
          ${approvers.map(
            ({ name, code, level, photo }) => html`<li class="list-group-item">
              ${avatar(name, faceOf(code, photo))}
              <span><b>${name}</b><small>${code}</small></span>
              <small class="text-nowrap">${t('Approver')}-${level}</small>
            </li>`,
          )}
        </ul>`,
      )
    : nothing
