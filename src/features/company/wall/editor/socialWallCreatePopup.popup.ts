/*
 * Shows the sheet in which a post or event is written or changed, and sends it. The form holds the
 * draft, including the media that `ChosenMedia` manages, while documents are kept apart in
 * `Attachments`; `save` brings them together. The body and the button wait for the wall's
 * configuration. Categories and groups load beside it, and a failure there shows a line under its
 * field without blocking the rest.
 */
import { today } from '#base/days'
import { loading } from '#frame/loader'
import { toastrMessage } from '#frame/toast'
import { html, nothing, t, View } from '#frame/view'
import { Attachments, held } from '#ui/attachments'
import { select } from '#ui/choices'
import { field, tick } from '#ui/field'
import { Form } from '#ui/form'
import { searchField } from '#ui/searchList'
import { sheet } from '#ui/sheet'
import { emptyState, Fetched, failedLine, nothingToChoose } from '#ui/states'
import { getGroupList, groupChoices } from '../groups/groups.server'
import { limitedTo } from '../limitedTo'
import { postsChanged } from '../news'
import { documentsOf } from '../post/body'
import type { WallPost } from '../post/post.server'
import { getCategoryList, offered } from '../settings/settings.server'
import { configDetails, type WallConfig } from '../wall.server'
import { ChosenMedia } from './chosenMedia'
import { draftFaults, draftOf, type WallDraft, wallGroupId } from './draft'
import { savePost } from './editor.server'

/** Writes a post or an event, or changes one. A new one is for everybody, or for the group on whose wall it was begun. */
export default class SocialWallCreatePopup extends View<{ post?: WallPost; group?: WallDraft['group'] }> {
  private config = new Fetched(this, configDetails)
  private categories = new Fetched(this, getCategoryList)
  private groups = new Fetched(this, getGroupList)

  /**
   * The faults are worked out from the post and the categories as they are when the check runs, so
   * a list that arrives late still counts.
   */
  private form = new Form(this, draftOf(), draft =>
    draftFaults(draft, { post: this.post, categories: this.offered, today: today() }),
  )
  /**
   * Has to stand after `form`: fields are set from top to bottom, and this one is handed the form
   * itself.
   */
  private media = new ChosenMedia(this, this.form, () => this.post)
  private documents = new Attachments(this, held, {
    limit: Number.POSITIVE_INFINITY,
    label: t('Attach a document'),
    hint: t('PDF, Word or Excel'),
    takes: { endings: ['pdf', 'doc', 'docx', 'xls', 'xlsx'] },
    photo: false,
  })

  private get post() {
    return this.options.post
  }

  /**
   * While this is empty, `draftFaults` accepts only the category that the post already has. A new
   * post has none, so it can't be sent until there is a list.
   */
  private get offered() {
    return offered(this.categories.value, this.config.value)
  }

  /**
   * A change starts from the post's own values. For a new post the group is only a starting value:
   * an unfinished draft that comes back keeps the group it was begun for.
   */
  override init() {
    const { post, group } = this.options
    if (post) this.form.reset(draftOf(post))
    // It waits with the post if the phone ends the app: the wall then shows no group.
    else if (group) this.form.preset({ group })
  }

  private save = async () => {
    // If a file has gone, the user has been told and the file is out of the draft; sending now
    // would post less than was chosen. The editor stays open for another try.
    if (!(await this.media.areThere().finally(loading()))) return
    const { status } = await this.form.send(draft => {
      // 0 and `undefined` differ here. 0 is sent for the whole organisation, and so can take a
      // changed post out of its group. `undefined` comes from a group known by name alone that
      // isn't in the list, and leaves a changed post where it is.
      const groupId = draft.group ? wallGroupId(draft.group, this.groups.value) : 0
      return savePost(draft, groupId, this.documents.data, this.post)
    })
    const { group } = this.form.values
    this.close()
    // The wall's listeners also get the group's id, which is `undefined` for a post to everybody.
    postsChanged.tell(this.post ? 'changed' : 'added', group?.value)
    const done = this.post ? 'Your changes have been saved.' : 'It is on the wall now.'
    // Waiting for approval outweighs the other two messages, for new and changed posts alike.
    toastrMessage({ type: 'success', message: t(status === 'Pending' ? 'Sent to the approver.' : done) })
  }

  override render() {
    // The first title is for a new one, the second for a change; the switch for events swaps the
    // pair while the sheet is open.
    const titles = this.form.values.isEvent ? ['New event', 'Edit event'] : ['New post', 'Edit post']
    return sheet(this, {
      title: t(titles[this.post ? 1 : 0]!),
      body: this.config.show(config => this.fields(config)),
      foot:
        this.config.value &&
        html`<button class="btn btn-primary w-100">${t(this.post ? 'Save' : 'Post')}</button>`,
      onSubmit: this.save,
    })
  }

  /**
   * A category missing from a loaded list shows as not chosen, so that the user picks another.
   * With nothing offered the draft's value is passed on as it is, which keeps a post's category
   * when the list fails. Where `commentForAll` is off the switch is hidden, but the draft's value
   * is still sent.
   */
  private fields(config: WallConfig) {
    const { form } = this
    return html`
      ${this.audience()}
      ${field({
        label: t('What would you like to share?'),
        type: 'textarea',
        ...limitedTo(config.maxTextLength, form.values.content),
        ...form.bind('content'),
      })}
      ${this.media.show(config)} ${this.post ? documentsOf(this.post) : nothing} ${this.documents.show()}
      ${
        this.categories.value && !this.offered.length
          ? emptyState(nothingToChoose(t('No categories to choose from')))
          : select({
              label: t('Category'),
              empty: t('Select Category'),
              choices: this.offered,
              ...form.bind('categoryId'),
              value: this.offered.length
                ? this.offered.find(({ value }) => value === form.values.categoryId)?.value
                : form.values.categoryId,
            })
      }
      ${failedLine(this.categories, t('The categories did not load'))}
      <div>
        ${config.commentForAll ? tick({ label: t('Allow comments'), isSwitch: true, ...form.bind('allowsComments') }) : nothing}
        ${tick({ label: t('This is an event'), isSwitch: true, ...form.bind('isEvent') })}
      </div>
      ${
        form.values.isEvent
          ? html`
              ${field({ label: t('Event name'), ...form.bind('eventName') })}
              ${field({ label: t('Last day of the event'), type: 'date', min: today(), ...form.bind('eventExpiryDate') })}`
          : nothing
      }`
  }

  /** It stands first: whoever adds a picture still sees who will read the post. */
  private audience() {
    // The empty value marks this choice in the list only. On choosing it, the draft gets
    // `undefined`, which `save` turns into 0.
    const everybody = { value: '', label: t('The whole organisation') }
    // `onChange` is taken out of the binding because the field needs its own version, which
    // translates the choice first.
    const { onChange, ...group } = this.form.bind('group')
    return html`
      ${searchField({
        label: t('Who can read it'),
        choices: this.groups.value && [everybody, ...groupChoices(this.groups.value)],
        empty: everybody.label,
        ...group,
        onChange: chosen => onChange(chosen?.value === '' ? undefined : chosen),
      })}
      ${failedLine(this.groups, t('The groups did not load'))}`
  }
}
