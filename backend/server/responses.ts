/** A business error; its message is shown to the user unchanged. */
export class Refusal extends Error {}

/** A refusal with an error for each invalid field. */
export class ValidationError extends Refusal {
  constructor(readonly errors: unknown[]) {
    super('数据校验未通过')
  }
}

export function refuse(message: string): never {
  throw new Refusal(message)
}

/** An accepted result that carries an additional text beside it. */
export class WithAddition {
  constructor(
    readonly result: unknown,
    readonly addition: string,
  ) {}
}

export function accepted(result: unknown) {
  const { result: executedModel = null, addition: executedAddion } =
    result instanceof WithAddition ? result : new WithAddition(result, '')
  return { isSucceed: true, errorCode: 0, errorMsg: '', errorMsgTxt: '', executedModel, executedAddion }
}

export function refused(message: string) {
  return { isSucceed: false, errorCode: 1, errorMsg: message, errorMsgTxt: message, executedModel: null }
}
