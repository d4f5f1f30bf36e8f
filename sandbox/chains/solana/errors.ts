/** How a failure reads in a node's replies, such as { InstructionError: [0, { Custom: 1 }] }. */
export type TransactionError = string | Record<string, unknown>;

export interface Failure {
  error: TransactionError;
  /** The error as a sentence. */
  text: string;
}

const texts: Record<string, string> = {
  AccountNotFound: "Attempt to debit an account but found no record of a prior credit.",
  AddressLookupTableNotFound: "Transaction loads an address table account that doesn't exist",
  AlreadyProcessed: "This transaction has already been processed",
  BlockhashNotFound: "Blockhash not found",
  InsufficientFundsForFee: "Insufficient funds for fee",
  InsufficientFundsForRent: "Transaction results in an account with insufficient funds for rent",
  SignatureFailure: "Transaction did not pass signature verification",
};

export const failure = (name: string, details?: object): Failure => ({
  error: details ? { [name]: details } : name,
  text: texts[name] ?? name,
});

export const instructionFailure = (
  index: number,
  error: TransactionError,
  logs: string[],
): Failure => ({
  error: { InstructionError: [index, error] },
  text: `Error processing Instruction ${index}: ${logs.at(-1)?.split(" failed: ")[1] ?? JSON.stringify(error)}`,
});

/** LiteSVM exposes the error only in the failed transaction's debug string. */
export function readFailure(text: string, logs: string[], firstInstruction = 0): Failure {
  const [, named = ""] = /\{ err: (.+?), meta: /.exec(text) ?? [];
  const instruction = /^InstructionError\((\d+), (\w+)(?:\((\d+)\))?/.exec(named);
  if (instruction) {
    const [, index, name = "", code] = instruction;
    const position = firstInstruction + Number(index);
    return instructionFailure(position, code ? { [name]: Number(code) } : name, logs);
  }
  const [name = ""] = /^\w+/.exec(named) ?? [];
  const [, account] = /account_index: (\d+)/.exec(named) ?? [];
  return failure(name, account ? { account_index: Number(account) } : undefined);
}
