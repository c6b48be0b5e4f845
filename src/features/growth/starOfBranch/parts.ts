/*
 * Holds the pieces that the star nomination screens are put together from: picture, remark,
 * category boxes and the opinions of panel members. Apart from the picture, which keeps its list,
 * they are plain templates: values come in as arguments and changes go out through callbacks.
 */
import { track, whoAndWhen } from '#device/analytics'
import { showSecondPopup } from '#frame/popups'
import { type AnyView, html, nothing, t } from '#frame/view'
import { uploadImgPdfFile } from '#server/storedFiles'
import { Attachments } from '#ui/attachments'
import { badge } from '#ui/badge'
import { type Field, faultText, field, tick } from '#ui/field'
import { avatar } from '#ui/person'
import { attachmentLink } from '#ui/storedAttachment'
import { remarkLimit } from './rules'
import { type Opinion, opinions, type StarCategory } from './star.server'

/**
 * Uploading and showing both go by this folder, so after a change storedPicture would look for
 * earlier pictures in the new place.
 */
const folder = 'Badges/BadgeModuleCommonImages'

/** The picture that goes with a nomination or an opinion; its data is the name under which it is stored. */
export function nominationPicture(host: AnyView) {
  // The type is written out because onChange refers to picture inside its own initialiser, where
  // inference could go in a circle.
  const picture: Attachments<string> = new Attachments(
    host,
    async file => (await uploadImgPdfFile(file, { folder })).name,
    {
      label: t('Attach a picture'),
      isPhotoOnly: true,
      photo: { quality: 90, width: 1024, height: 1024, keepsCopy: true },
      // An empty list after a change means that the picture was taken out; adding one is not
      // tracked.
      onChange() {
        if (!picture.list.length)
          track('rnr', 'rnr_nominate_attachment', `RNR attachment delete by ${whoAndWhen()}`)
      },
    },
  )
  return picture
}

/**
 * Only the first slash is replaced, which is enough as long as the folder has just one.
 */
export const storedPicture = (name: string) =>
  name ? attachmentLink(name, { DocumentOf: folder.replace('/', '\\') }) : nothing

/**
 * Text beyond the limit is not cut here but counted: five characters too many show as -5. Refusing
 * it is up to the form's rule.
 */
export function remarkField(bound: Omit<Field, 'label'> & { value: string }) {
  const left = remarkLimit - bound.value.length
  return html`<div>
    ${field({ ...bound, label: t('Remark'), type: 'textarea' })}
    <small class=${left > 0 ? '' : 'text-danger-emphasis'}>
      ${left} ${t(left > 0 ? 'characters remaining' : '(character limit exceeded)')}
    </small>
  </div>`
}

interface Ticked {
  value: string[]
  error?: string
  /** Without it the boxes are only to read. */
  onChange?: (ids: string[]) => void
}

/**
 * Each tick hands on a new list and leaves value as it was. The ids stand in the order of ticking:
 * with 7 ticked, adding 3 gives 7, 3, and taking 7 out leaves 3.
 */
export const categoryBoxes = (
  title: string,
  categories: StarCategory[],
  { value, error, onChange }: Ticked,
) => html`
  <fieldset>
    <legend class="h2">${title}</legend>
    <div class="w-100 d-grid">
      ${categories.map(({ categoryId, CategoryCode }) =>
        tick({
          label: CategoryCode,
          isOn: value.includes(categoryId),
          isDisabled: !onChange,
          onChange: isOn => onChange?.(isOn ? [...value, categoryId] : value.filter(id => id !== categoryId)),
        }),
      )}
    </div>
    ${faultText(error)}
  </fieldset>`

/**
 * Whatever is neither agreed nor disagreed shows as pending, a value not foreseen here included.
 */
export function opinionBadge({ employeeOpinion }: Pick<Opinion, 'employeeOpinion'>) {
  if (employeeOpinion === opinions.agreed) return badge('success', 'Agreed')
  return employeeOpinion === opinions.disagreed ? badge('danger', 'Disagreed') : badge('warning', 'Pending')
}

/**
 * The remark opens in a second popup instead of filling the card. Its button and the picture are
 * left out when their texts are empty.
 */
export const memberPanel = (member: Opinion) => html`
  <div class="card" role="tabpanel" aria-label=${member.employeeName}>
    <div class="item">
      ${avatar(member.employeeName, member.employeePhoto)}
      <span><b>${member.employeeName}</b><small>${member.employeeCode}</small></span>
      ${opinionBadge(member)}
    </div>
    <div class="px-3">
      ${
        member.employeeRemark
          ? html`<button class="btn btn-link" @click=${() => showSecondPopup('rnrRemarkPopup', { remarkData: member.employeeRemark })}>
              <i class="bi bi-chat-left-text"></i>${t('Read the remark')}
            </button>`
          : nothing
      }
      ${storedPicture(member.attachmentName)}
    </div>
  </div>`
