/**
 * One fixed sentence pair, joined from three pieces whose trailing spaces keep the words apart.
 */
export const declarationText =
  'I hereby declare that what is stated under Reimbursement submission is true & correct to the best of my ' +
  'information and belief. I also undertake that I will be solely responsible, if any liability arising due to ' +
  'wrong /inaccurate supporting provided by me.'
