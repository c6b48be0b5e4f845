/*
 * Shows the levels of a competency with their descriptions, either as a plain list or as a form
 * that closes with the chosen level. Levels count from 1 by their place in `RatingDetails`, and 0
 * stands for no choice. The unfolded descriptions are kept apart from the form, so reading one
 * doesn't change the rating.
 */
import { html, state, t, View } from '#frame/view'
import { radios } from '#ui/choices'
import { Form } from '#ui/form'
import { sheet } from '#ui/sheet'
import type { PmsCompetency } from './competencies.server'

interface Options {
  competency: Pick<PmsCompetency, 'CompetencyName' | 'RatingDetails'>
  /** The level that starts marked, from 1. */
  rating?: number
  isReadOnly?: boolean
}

const shortLength = 90

/** A competency's legend; gives the position of the chosen level, from 1. */
export default class PmsEvaluateRating extends View<Options, number> {
  /**
   * With five levels, a rating of 3 finds entry 2 and passes. A rating of 0 looks for entry -1 and
   * 6 for entry 5; neither exists, so both are faults.
   */
  private form = new Form(this, { rating: 0 }, ({ rating }) => ({
    rating: !this.options.competency.RatingDetails[rating - 1] && 'Please choose a rating.',
  }))

  /** The positions of the levels whose long description is shown whole. */
  @state() private unfolded: number[] = []

  /**
   * A text of 90 characters is shown whole without a button; one of 91 is cut. `position` counts
   * from 0 here, unlike the rating. The button needs its `type`, or pressing it would submit the
   * form around it.
   */
  private description(text: string, position: number) {
    if (text.length <= shortLength) return text
    const isWhole = this.unfolded.includes(position)
    const toggle = () => {
      this.unfolded = isWhole
        ? this.unfolded.filter(other => other !== position)
        : [...this.unfolded, position]
    }
    return html`${isWhole ? text : `${text.slice(0, shortLength).trimEnd()}…`}
      <button class="btn btn-link btn-sm d-flex px-0" type="button" @click=${toggle}>${t(isWhole ? 'Read less' : 'Read more')}</button>`
  }

  override init() {
    this.form.reset({ rating: this.options.rating ?? 0 })
  }

  override render() {
    const { competency, isReadOnly } = this.options
    const title = competency.CompetencyName || t('Rating levels')
    const choices = competency.RatingDetails.map(({ RatingName, RatingDescription }, index) => ({
      value: index + 1,
      label: RatingName,
      detail: this.description(RatingDescription, index),
    }))
    // Without the form there is nothing to submit, but long descriptions still unfold.
    if (isReadOnly)
      return sheet(this, {
        title,
        body: choices.map(
          ({ value, label, detail }) => html`<div class="item px-0">
            <span class="icon">${value}</span><span><b>${label}</b><small>${detail}</small></span>
          </div>`,
        ),
      })
    return sheet(this, {
      title,
      body: radios({ label: t('Your rating'), choices, ...this.form.bind('rating') }),
      foot: html`<button class="btn btn-primary w-100">${t('Continue')}</button>`,
      // A failed check leaves the sheet open, so the caller never gets 0.
      onSubmit: () => this.form.check() && this.close(this.form.values.rating),
    })
  }
}
