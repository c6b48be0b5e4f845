/*
 * Lists the branches as buttons and closes with the whole `Branch` of the one pressed, so that
 * whoever opened the popup gets its id, name and month without looking them up again. The code
 * beside the name tells apart branches that share a name.
 */
import { html, t, View } from '#frame/view'
import { sheet } from '#ui/sheet'
import type { Branch } from './nominateEoM'

/** Gives the branch to nominate for, where the user sits on several panels. */
export default class RnrSelectEOMBranch extends View<{ branches: Branch[] }, Branch> {
  override render() {
    return sheet(this, {
      title: t('Choose a branch'),
      body: html`<div class="list-group">
        ${this.options.branches.map(
          branch => html`<button class="list-group-item list-group-item-action px-0" @click=${() => this.close(branch)}>
            <span class="icon"><i class="bi bi-bank"></i></span>
            <span><b>${branch.branchName}</b><small>${`${t('Branch Code:')} ${branch.branchId}`}</small></span>
            <i class="bi bi-chevron-right"></i>
          </button>`,
        )}
      </div>`,
    })
  }
}
