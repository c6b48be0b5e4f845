/*
 * Takes its whole behaviour from `NominationDetails`, without any override.
 */
import { NominationDetails } from './nominationDetails'

export default class RnrNomineeDetailsLayout extends NominationDetails {}
