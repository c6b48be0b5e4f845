/*
 * Shows agile posts in two tabs, the user's own grouped by competency with a field to write in,
 * and the colleagues' as single cards. Each tab draws from its own Fetched, and a draft form is
 * looked up by competency id. A new post reloads the competencies, while a deletion or a reaction
 * changes the loaded objects in place and then asks for a new rendering. Posting and reacting
 * first pass mayChange.
 */
import { repeat } from 'lit/directives/repeat.js'
import { confirm } from '#frame/popups'
import { toastAlert } from '#frame/toast'
import { html, state, t, View } from '#frame/view'
import { field } from '#ui/field'
import { Form } from '#ui/form'
import { icon } from '#ui/icon'
import { avatar, faceOf } from '#ui/person'
import { Fetched } from '#ui/states'
import { tabs } from '#ui/tabs'
import { formEach } from '../shared/formEach'
import { mayChange } from '../shared/guard'
import { postItem, postsCard } from '../shared/postCard'
import type { AgilePost } from '../shared/posts'
import type { AgileReactionKind } from '../shared/reactions'
import {
  type AgileCompetency,
  addAgileComment,
  getMyAgileCompetency,
  getMyUniversePosts,
  pmsDeleteAgilePost,
  reactOnAgilePost,
} from './agile.server'

/** Posts on the agile competencies, the user's own and the colleagues'. */
export default class Agile extends View {
  @state() private tab: 'own' | 'colleagues' = 'own'
  /** The post that is being written on a competency. */
  private draftOn = formEach(() => {
    // Checks the trimmed text, so blanks alone are a fault; the form's own text keeps its spaces.
    const faultsOf = ({ text }: { text: string }) => ({
      text: !text.trim() && 'Please enter text in your post first.',
    })
    // The form is tied to this view and starts out empty, once for each competency that is written
    // on.
    return new Form(this, { text: '' }, faultsOf)
  })

  private competencies = new Fetched(this, getMyAgileCompetency, { isAddedTo: true })
  private colleaguesPosts = new Fetched(this, getMyUniversePosts)

  /**
   * Sends the draft, then empties it, then reloads. The order matters: if sending rejects, the
   * reset and the reload are skipped and the text remains to be sent again.
   */
  private async addAgileComment({ tblCompetencyMasterID: id }: AgileCompetency) {
    if (!mayChange('agile')) return
    const draft = this.draftOn(id)
    await draft.send(({ text }) => addAgileComment(id, text))
    draft.reset()
    await this.competencies.load()
  }

  /**
   * Asks first, and takes the post off the page after the server call has succeeded; a rejected
   * call leaves the list as it was.
   */
  private async deleteSelectedPost(competency: AgileCompetency, post: AgilePost) {
    if (!(await confirm({ title: t('Delete this post?'), btnText: t('Delete'), isDanger: true }))) return
    await pmsDeleteAgilePost(post)
    toastAlert(t('Post deleted successfully'))
    // Compares by identity, so exactly the object that was drawn goes. The competency is changed
    // in place, which Lit does not notice, hence the requestUpdate.
    competency.CompetencyPosts = competency.CompetencyPosts.filter(other => other !== post)
    this.requestUpdate()
  }

  private async react(post: AgilePost, kind: AgileReactionKind) {
    if (!mayChange('agile')) return
    // The server's list replaces the old one, so taking a reaction back and changing it need no
    // separate handling here.
    post.employeesListThoseLikePost = await reactOnAgilePost(post, kind)
    this.requestUpdate()
  }

  override render() {
    return html`<main class="app-main">
      ${tabs({
        label: t('Posts'),
        value: this.tab,
        choices: [
          { value: 'own', label: t('My posts') },
          { value: 'colleagues', label: t('Colleagues') },
        ],
        onChange: tab => {
          this.tab = tab
        },
      })}
      ${this.tab === 'own' ? this.own() : this.colleagues()}
    </main>`
  }

  /**
   * Cards are keyed by the competency's id, so that after a reload each element, with its text
   * field, stays with its competency. The first card starts open, since index 0 makes isOpen true
   * and each later index makes it false.
   */
  private own() {
    return this.competencies.show(
      all => html`<div class="stack">
        ${repeat(
          all,
          ({ tblCompetencyMasterID }) => tblCompetencyMasterID,
          (competency, index) =>
            postsCard(competency, {
              isOpen: !index,
              actions: post => ({
                onReact: kind => this.react(post, kind),
                onDelete: () => this.deleteSelectedPost(competency, post),
              }),
              below: this.writer(competency),
            }),
        )}
      </div>`,
      { empty: { icon: icon('lightning-charge'), title: t('No competencies in this policy') } },
    )
  }

  /**
   * Finds the draft by the same id that addAgileComment uses, so the field and the button work on
   * one form even after a reload has brought new competency objects.
   */
  private writer(competency: AgileCompetency) {
    return html`
      ${field({ label: t('Write a post'), type: 'textarea', ...this.draftOn(competency.tblCompetencyMasterID).bind('text') })}
      <button
        class="btn btn-light"
        aria-label="${t('Post')}: ${competency.CompetencyName}"
        @click=${() => this.addAgileComment(competency)}
      >
        <i class="bi bi-send"></i>${t('Post')}
      </button>`
  }

  /**
   * Passes on a reaction handler but no deletion, as these posts belong to others.
   */
  private colleagues() {
    const card = (post: AgilePost) => html`
      <section class="card">
        <div class="item">${avatar(post.EmployeeName, faceOf(post.EmployeeCode))}<span><b>${post.EmployeeName}</b><small>${post.CompetencyName}</small></span></div>
        <div class="card-body pt-0">${postItem(post, { onReact: kind => this.react(post, kind) })}</div>
      </section>`
    return this.colleaguesPosts.show(posts => html`<div class="stack">${posts.map(card)}</div>`, {
      empty: {
        icon: icon('people'),
        title: t('No posts yet'),
        text: t('What your colleagues post appears here.'),
      },
    })
  }
}
