/*
 * Inherits everything; `NominationDetails` itself draws members where there are some.
 */
import { NominationDetails } from './nominationDetails'

export default class RnrTeamDetailsLayout extends NominationDetails {}
