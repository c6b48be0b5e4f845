/*
 * Shows an employee the company's declaration and its documents, takes a yes or no, and sends the
 * answer. One fetch brings the text, the question and the documents; the form holds the answer and
 * the chosen family members, and from both together follows whether members are asked for and
 * whether Accept can be pressed. A reply to the declaration leads home whether or not it was
 * saved, and so does a failed fetch unless it was aborted. Document addresses are not part of that
 * fetch: each tap asks for one.
 */
import { inOneLine } from '#base/lines'
import { textMessages } from '#base/texts'
import { user } from '#base/user'
import { trackView } from '#device/analytics'
import { askForStoragePermissions, saveAndOpen } from '#device/files'
import { navigate, releasePage } from '#frame/pages'
import { confirm, showPopup, tell } from '#frame/popups'
import { richText } from '#frame/richText'
import { toastrMessage } from '#frame/toast'
import { html, nothing, type TemplateResult, t, View } from '#frame/view'
import { aborted, isAborted } from '#server/errors'
import { askLogout } from '#session/askLogout'
import { logoutApp } from '#session/logout'
import { radios } from '#ui/choices'
import { viewDocument } from '#ui/documents'
import { Form } from '#ui/form'
import { icon } from '#ui/icon'
import { Fetched } from '#ui/states'
import {
  type Acceptance,
  acceptCodeOfConduct,
  type ChosenMember,
  type CocDocument,
  codeIn,
  getCodeOfConductDownload,
  getDafaultData,
} from './codeOfConduct.server'

const { messageTitle, messageSubject, messages } = textMessages

/**
 * The warning is an untranslated text, translated here; without one the user goes home silently,
 * as after a saved declaration.
 */
function goHome(warning?: string) {
  releasePage()
  navigate('home', { replace: true })
  if (warning) toastrMessage({ type: 'warning', message: t(warning) })
}

/** Where a document can be read; tells the user where it can't. */
async function addressOf({ UploadedDocument }: CocDocument) {
  // Without a token no address is requested. Throwing after the logout keeps preview and download
  // from going on to open anything.
  if (!user?.authToken) {
    logoutApp()
    throw aborted()
  }
  const { Code, sasurl } = await getCodeOfConductDownload(UploadedDocument)
  if (Code && sasurl) return sasurl
  // Both messages leave the function without a value, which preview and download take as the sign
  // to stop.
  await (Code
    ? tell('File is not available.', messageTitle.errorTitle)
    : tell('File Not Available!', messageTitle.sorry))
}

async function preview(document: CocDocument) {
  const address = await addressOf(document)
  if (address) await viewDocument(address, document.UploadedDocument)
}

async function download(document: CocDocument) {
  // The permission is asked for before the address, so nothing is fetched until that step is
  // through.
  await askForStoragePermissions()
  const address = await addressOf(document)
  if (address) await saveAndOpen({ address, name: document.UploadedDocument })
}

/** Where an employee declares to follow the company's code of conduct, before anything else opens. */
export default class CodeOfConduct extends View {
  private form = new Form(this, {
    Answer: undefined as Acceptance['Answer'] | undefined,
    FamilyMembers: [] as ChosenMember[],
  })

  private declaration = new Fetched(
    this,
    async () => {
      try {
        return await getDafaultData()
      } catch (error) {
        // An aborted request gives neither a warning nor a move to home.
        if (!isAborted(error))
          goHome(navigator.onLine ? messageSubject.dataFetchError : messageSubject.networkError)
        // Thrown again after the move home, so that Fetched still sees a failure and not an empty
        // answer.
        throw error
      }
    },
    { isOnce: true },
  )

  override init() {
    trackView('coc')
  }

  /**
   * Members count only with a "yes" and a configuration that asks for them. Until the declaration
   * has loaded this is false.
   */
  private get namesFamily() {
    return this.form.values.Answer === 'yes' && !!this.declaration.value?.configAndDesc.FamilyMember
  }

  private get members() {
    return this.form.values.FamilyMembers
  }

  /**
   * With "yes" and family asked for, an empty list keeps Accept disabled and one member enables
   * it; with "no" the answer alone is enough.
   */
  private get isComplete() {
    return !!this.form.values.Answer && (!this.namesFamily || this.members.length > 0)
  }

  /**
   * Choosing again starts from nothing, so the user confirms first if there is a list to lose. The
   * first choice needs no such question.
   */
  private async addRemoveMembers() {
    if (
      this.members.length &&
      !(await confirm({ title: t(messages.discardAllmembers), btnText: t('Choose again') }))
    )
      return
    // Emptied before the popup opens: if the popup fails, the old members are gone and Accept
    // stays disabled until some are chosen.
    this.form.set({ FamilyMembers: [] })
    const FamilyMembers = await showPopup('selectMembersPopup')
    this.form.set({ FamilyMembers })
  }

  /**
   * Relies on the button being disabled until isComplete holds, which is why the answer is taken
   * as given. If the request fails, the lines after it don't run and the page stays with its form.
   */
  private async acceptAgreement() {
    if (!(await confirm({ title: t(messageTitle.selfDeclaration), btnText: t('Okay') }))) return
    const reply = await acceptCodeOfConduct({
      Answer: this.form.values.Answer!,
      FamilyMembers: this.namesFamily ? this.members.map(({ designation, ...member }) => member) : [],
    })
    this.form.letGo()
    goHome(
      reply.isSaved
        ? undefined
        : 'Your declaration was not recorded. You will be asked again at your next login.',
    )
  }

  override render() {
    return html`
      <main class="app-main stack">
        <div class="d-flex align-items-center justify-content-between">
          <h1>${t('Code of conduct')}</h1>
          <button class="btn btn-link" @click=${askLogout}>${t('Log out')}</button>
        </div>
        ${this.declaration.show(
          ({ configAndDesc, downloadFiles }) => html`
            ${
              configAndDesc.Description
                ? html`<section class="card"><div class="card-body">${richText(configAndDesc.Description)}</div></section>`
                : nothing
            }
            ${downloadFiles.length ? html`<div class="list-group">${downloadFiles.map(row)}</div>` : nothing}
            <section class="card"><div class="card-body">${this.question(configAndDesc.Question)}</div></section>`,
        )}
      </main>
      <section class="app-actions">
        <button class="btn btn-primary w-100" ?disabled=${!this.isComplete} @click=${this.acceptAgreement}>
          ${t('Accept')}
        </button>
      </section>`
  }

  /**
   * Draws the radios bound to the form's answer and, where namesFamily holds, the chosen members
   * with the button to select them. An empty question from the configuration falls back to a
   * standard one.
   */
  private question(text: string) {
    return html`
      ${radios({
        label: text || t('Do you follow the code of conduct?'),
        choices: [
          { value: 'yes', label: t('Yes') },
          { value: 'no', label: t('No') },
        ],
        ...this.form.bind('Answer'),
      })}
      ${
        this.namesFamily
          ? html`
              ${this.members.map(
                member => html`<div class="item px-0">
                  <span>
                    <b>${member.empName} - ${member.empRelation}</b>
                    <small>${inOneLine(member.designation, codeIn(member))}</small>
                  </span>
                </div>`,
              )}
              <button class="btn btn-light w-100" @click=${this.addRemoveMembers}>${t(messageTitle.selectMembers)}</button>`
          : nothing
      }`
  }
}

/**
 * The label joins the word with the document's title, as in "View Travel policy", because the
 * button shows only an icon and several rows carry the same one.
 */
const rowButton = (word: string, sign: TemplateResult, title: string, onClick: () => unknown) =>
  html`<button class="btn btn-icon" data-word=${t(word)} aria-label=${`${t(word)} ${title}`} @click=${onClick}>${sign}</button>`

/**
 * Viewing and downloading are offered independently, so a document may have both buttons, one or
 * none. One without a description is titled "Document".
 */
const row = (document: CocDocument) => {
  const { Description, IsPreview, IsDownload } = document
  const title = Description || t('Document')
  return html`
    <div class="list-group-item">
      <span class="icon"><i class="bi bi-file-earmark-text"></i></span>
      <span><b>${title}</b></span>
      ${IsPreview ? rowButton('View', icon('eye'), title, () => preview(document)) : nothing}
      ${IsDownload ? rowButton('Download', icon('download'), title, () => download(document)) : nothing}
    </div>`
}
