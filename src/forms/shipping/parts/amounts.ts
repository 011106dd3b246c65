const largest = 999_999_999.99

/** Checks that amounts fit the server's columns. */
export const inRange = <Name extends string>(fields: Record<Name, unknown>) =>
  (Object.keys(fields) as Name[]).map(
    (name) =>
      [
        name,
        `请填写 0 到 ${largest} 之间的数字！`,
        (amount: unknown) => Number(amount) < 0 || Number(amount) > largest,
      ] as const,
  )
