/** Whether the user has left these values as they stand on record: they aren't judged anew, and go back as they came. */
export const isKept = <Values extends object>(
  values: Values,
  stored: Values | undefined,
  ...names: (keyof Values)[]
) => !!stored && names.every(name => values[name] === stored[name])
