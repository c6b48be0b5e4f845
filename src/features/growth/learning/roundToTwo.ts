/** Moves the decimal point instead of multiplying, so that 1.005 gives 1.01. */
export const roundToTwo = (value: number) => Number(`${Math.round(Number(`${value}e+2`))}e-2`) || 0
