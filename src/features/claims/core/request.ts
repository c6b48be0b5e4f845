/** What a claim is for. */
export interface TypeAndSubType {
  ClaimTypeID: string
  ClaimSubTypeID: string
}
