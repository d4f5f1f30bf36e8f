import { z } from "zod";
import { isPositive, isValidNumber, lte } from "@/i18n/format";
import { i18n, type TextKey } from "@/i18n/i18n";
import type { NetworkType } from "@/wallet/chains";
import { isValidEvmAddress } from "@/wallet/evm/address";
import { isValidSolanaAddress } from "@/wallet/solana/address";

/*
 * What people type into the forms of their details and of a withdrawal. The first rule that is broken
 * gives the message, in the order in which the rules stand here.
 */

export const NAME_CONSTRAINTS = { MAX_LENGTH: 50 };
export const USERNAME_CONSTRAINTS = { MIN_LENGTH: 4, MAX_LENGTH: 12, PATTERN: /^[A-Za-z0-9_]+$/ };

/** Looked up when the rule is broken, in the language of that moment. */
const told = (key: TextKey) => ({ error: () => i18n.t(key) });

const name = (tooLong: TextKey) =>
  z.string().trim().max(NAME_CONSTRAINTS.MAX_LENGTH, told(tooLong));

export const personalDetailsSchema = z.object({
  firstName: name("personal.validation.firstNameTooLong"),
  lastName: name("personal.validation.lastNameTooLong"),
  username: z
    .string()
    .trim()
    .min(USERNAME_CONSTRAINTS.MIN_LENGTH, told("personal.validation.usernameTooShort"))
    .max(USERNAME_CONSTRAINTS.MAX_LENGTH, told("personal.validation.usernameTooLong"))
    .regex(USERNAME_CONSTRAINTS.PATTERN, told("personal.validation.usernameInvalidChars")),
});

export type PersonalDetails = z.infer<typeof personalDetailsSchema>;

/** Gives the details without blanks around them, or throws the first message. */
export const parsePersonalDetails = (details: PersonalDetails): PersonalDetails =>
  parse(personalDetailsSchema, details);

export function createWithdrawSchema(
  balance: string,
  tokenSymbol: string,
  networkType: NetworkType = "EVM",
) {
  const isSolana = networkType === "SOLANA";
  return z.object({
    amount: z
      .string()
      .min(1, i18n.t("withdraw.validation.amountRequired"))
      .refine(
        (amount) => isValidNumber(amount) && isPositive(amount),
        i18n.t("withdraw.validation.amountInvalid"),
      )
      .refine(
        (amount) => lte(amount, balance),
        i18n.t("withdraw.validation.insufficientBalance", { symbol: tokenSymbol }),
      ),
    walletAddress: z
      .string()
      .min(1, i18n.t("withdraw.validation.addressRequired"))
      .refine(
        isSolana ? isValidSolanaAddress : isValidEvmAddress,
        i18n.t(`withdraw.validation.${isSolana ? "invalidSolanaAddress" : "invalidEvmAddress"}`),
      ),
  });
}

interface Withdrawal {
  amount: string;
  walletAddress: string;
  /** Of the token on that network. A text that is no number, such as "--", covers no amount. */
  balance: string;
  tokenSymbol: string;
  networkType?: NetworkType | undefined;
}

/** Throws the first message. */
export function validateWithdraw({
  amount,
  walletAddress,
  balance,
  tokenSymbol,
  networkType,
}: Withdrawal) {
  parse(createWithdrawSchema(balance, tokenSymbol, networkType), { amount, walletAddress });
}

function parse<Schema extends z.ZodType>(schema: Schema, input: unknown): z.output<Schema> {
  const { data, error } = schema.safeParse(input);
  if (error) throw new Error(error.issues[0]!.message);
  return data;
}
