import type { TemplateResult } from 'lit'
import { checkValidTextEnteredByUser } from '#base/checkText'
import { t } from '#base/translate'
import { type Field, field } from './field'

export interface TextRule {
  /** What the messages call the text: "Please enter remark." */
  name: string
  maxLength: number
  /** References may hold fewer special characters than other texts. */
  kind?: 'reff' | 'other'
  /** Figures alone will do. */
  needsNoLetter?: boolean
  isOptional?: boolean
}

/** What is wrong with a free text, for a form's faults; empty where nothing is. */
export function textFault(text: string, { name, maxLength, kind, needsNoLetter, isOptional }: TextRule) {
  if (text.length > maxLength)
    return t('Please enter at most {count} characters in the {name}.', { count: maxLength, name: t(name) })
  if (isOptional && !text.trim()) return ''
  return checkValidTextEnteredByUser(text, name, kind, { needsNoLetter })
}

/**
 * A box for a free text, with a counter. What breaks the rule is marked as it is typed, and never cut.
 *
 *     countedText(remarkRule, { label: t('Remark'), ...this.form.bind('remark') })
 */
export function countedText(rule: TextRule, box: Field & { value: string }): TemplateResult {
  const error = box.error || (box.value ? textFault(box.value, rule) : undefined)
  return field({ type: 'textarea', ...box, maxLength: rule.maxLength, hasCounter: true, error })
}
