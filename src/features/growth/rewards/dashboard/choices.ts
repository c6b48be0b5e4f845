/** Given, received, all. */
export type Direction = '1' | '2' | '3'

export type ActivityView = 'timeline' | 'list' | 'certificate'

declare global {
  /** What the gems' dashboard keeps from one visit to the next. */
  interface SessionVars {
    rnrGemActivityView: ActivityView
    gemsReceivedGivenFilterValue: Direction
  }
}
