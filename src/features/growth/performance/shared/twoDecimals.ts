/** Weightages and scores are compared and shown at two decimals. */
export const twoDecimals = (value: number) => Math.round(Number((value * 100).toFixed(6))) / 100 || 0

export const sumOfWeights = (values: number[]) =>
  twoDecimals(values.reduce((total, value) => total + value, 0))
