import { z } from "zod";
import { isPositive, isValidNumber, lte } from "@/i18n/format";
import { i18n, type TextKey } from "@/i18n/i18n";
import type { NetworkType } from "@/wallet/chains";
import { isValidEvmAddress } from "@/wallet/evm/address";
import { isValidSolanaAddress } from "@/wallet/solana/address";

/*
 * Validation of the personal details and withdrawal forms. The first broken rule, in the order
 * written here, supplies the message.
 */

export const NAME_CONSTRAINTS = { MAX_LENGTH: 50 };
export const USERNAME_CONSTRAINTS = { MIN_LENGTH: 4, MAX_LENGTH: 12, PATTERN: /^[A-Za-z0-9_]+$/ };

/** Translates when the rule is broken, so that the message is in the current language. */
const message = (key: TextKey) => ({ error: () => i18n.t(key) });

const name = (tooLong: TextKey) =>
  z.string().trim().max(NAME_CONSTRAINTS.MAX_LENGTH, message(tooLong));

export const personalDetailsSchema = z.object({
  firstName: name("personal.validation.firstNameTooLong"),
  lastName: name("personal.validation.lastNameTooLong"),
  username: z
    .string()
    .trim()
    .min(USERNAME_CONSTRAINTS.MIN_LENGTH, message("personal.validation.usernameTooShort"))
    .max(USERNAME_CONSTRAINTS.MAX_LENGTH, message("personal.validation.usernameTooLong"))
    .regex(USERNAME_CONSTRAINTS.PATTERN, message("personal.validation.usernameInvalidChars")),
});

export type PersonalDetails = z.infer<typeof personalDetailsSchema>;

/**
 * Returns the trimmed details, or throws the first message. The current username is left as it is,
 * because older ones may break today's rules.
 */
export const parsePersonalDetails = (
  details: PersonalDetails,
  currentUsername?: string,
): PersonalDetails =>
  parse(
    details.username === currentUsername
      ? personalDetailsSchema.extend({ username: z.string() })
      : personalDetailsSchema,
    details,
  );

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
  /** The token's balance on that network. A non-number such as "--" fails every amount. */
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
