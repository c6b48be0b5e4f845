/*
 * Offers the assessment as a page of its own, without changing anything.
 */
import { Assessment } from './assessment'

export default class CompetencyEvaluation extends Assessment {}
