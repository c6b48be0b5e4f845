/*
 * Shows the employee's monthly scores with their averages, the formula behind them, and downloads
 * of both. The chosen role is the one piece of state: it is the key by which the evaluation is
 * read, and it also decides which text an empty result gets. The list of roles is a read of its
 * own, so scores can show even where the roles fail to load. Pressing a KRA's name opens its
 * details in a second popup.
 */
import { showSecondPopup } from '#frame/popups'
import { html, nothing, state, t, View } from '#frame/view'
import { select } from '#ui/choices'
import { countCards } from '#ui/countCards'
import { Following } from '#ui/following'
import { Fetched, failedLine } from '#ui/states'
import { getUserRoleData } from '../roleAppraisal.server'
import { dataNotFound, noResult } from '../roleList'
import { type MonthlyRow, monthlyTable } from './monthlyScores'
import { formula, saveFormula, saveScores } from './papers'
import { type AppraisalEvaluation, getUserPerformance } from './performance.server'

const downloadButton = (label: string, save: () => unknown) =>
  html`<button class="btn btn-icon" aria-label=${label} @click=${save}><i class="bi bi-download"></i></button>`

/**
 * The popup is opened by its name as text, so renaming it must be followed here.
 */
const showKRAInformation = (kraId: string) => showSecondPopup('commonSubPopupView', { kraId })

/**
 * Drawn as the first cell of each row. Without an id there is nothing to look up, and the
 * description stays plain text.
 */
const kraButton = ({ kraId, kraDescription }: MonthlyRow) =>
  kraId
    ? html`<button class="btn btn-link btn-sm p-0 justify-content-start text-start" @click=${() => showKRAInformation(kraId)}>
        ${kraDescription || '-'}
      </button>`
    : kraDescription

/**
 * The averages may be missing while rows exist, and the other way round. Missing averages leave 0
 * for the score and the grade and dashes for the other two figures; without rows the table is left
 * out.
 */
function renderMyPerformance({ evaluationAverageData: average, evaluationData: rows }: AppraisalEvaluation) {
  return html`<div>
    ${countCards([
      { label: 'Average Score', count: average?.averageScore ?? 0 },
      { label: 'Grade', count: average?.grade || 0 },
    ])}
    <div class="head mt-0"><h2>${t('KRA Score')}</h2>${downloadButton(t('Download the scores'), () => saveScores(rows))}</div>
    ${countCards([
      { label: 'Monthly Score', count: average?.monthlyScore ?? '-' },
      { label: 'Normalized KRA', count: average?.normalizedKraScore ?? '-' },
    ])}
    <div class="card mb-2">
      <div class="item">
        <span><b>${t('Score Calculation Formula:')}</b><small>${t(formula)}</small></span>
        ${downloadButton(t('Download the formula'), saveFormula)}
      </div>
    </div>
    ${rows.length ? html`<div class="card px-3 py-1">${monthlyTable(rows, kraButton)}</div>` : nothing}
  </div>`
}

/** One's own scores month by month, in one of one's roles. */
export default class MyPerformance extends View {
  /**
   * Empty means that no role was chosen, and the request then carries 0 as its role.
   */
  @state() private roleUnitId = ''
  private roles = new Fetched(this, getUserRoleData)
  /**
   * The read takes the role from its key and not from the field, so each answer belongs to the
   * role it was asked for.
   */
  private evaluation = new Following(
    this,
    () => ({ roleUnitId: this.roleUnitId }),
    ({ roleUnitId }) => getUserPerformance(roleUnitId),
  )

  private roleSelector() {
    const roles = this.roles.value
    // With no roles to choose from there is no selector, only a line if loading them failed.
    if (!roles?.length) return failedLine(this.roles, t('Your roles did not load'))
    // Without a choice the server makes one, and doesn't say which.
    const isUnclear = !this.roleUnitId && roles.length > 1
    // The empty value selects the disabled “Select role” entry, so once a role is chosen there is
    // no way back to none. The note below needs two or more roles and no choice; with a single
    // role it is plain whose scores these are.
    return html`${select({
      id: 'cds_role_base_h',
      label: t('Role'),
      value: this.roleUnitId,
      choices: [
        { value: '', label: t('Select role'), isDisabled: true },
        ...roles.map(role => ({ value: role.attrUnitId, label: role.attrUnitDescription })),
      ],
      onChange: id => {
        this.roleUnitId = id
      },
    })}
    ${isUnclear ? html`<p class="m-0">${t('These scores are of one role, and not your grade for the year. Select the role.')}</p>` : nothing}`
  }

  override render() {
    // A chosen role without scores is an ordinary case, so its text explains that and points to
    // the grade. The title and the rest of the usual message stay, as only `text` is replaced.
    const empty = this.roleUnitId
      ? {
          ...dataNotFound(),
          text: t('Not every role has monthly scores. Your grade is under “Annual grade”.'),
        }
      : noResult()
    return html`<div class="stack">
      ${this.roleSelector()} ${this.evaluation.show(renderMyPerformance, { empty })}
    </div>`
  }
}
