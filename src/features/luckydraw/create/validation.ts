import { floor, gt, isPositive, lt, type Decimal } from "@/i18n/format";
import type { LuckyDrawType } from "../model";

export const LUCKY_DRAW_CONSTRAINTS = { MIN_USD_AMOUNT: 5, MAX_USD_AMOUNT: 2000, MIN_COUNT: 1 };
const { MIN_USD_AMOUNT, MAX_USD_AMOUNT, MIN_COUNT } = LUCKY_DRAW_CONSTRAINTS;

export type ValidationErrorCode =
  | "AMOUNT_TOO_LOW"
  | "AMOUNT_TOO_HIGH"
  | "AMOUNT_INVALID"
  | "COUNT_TOO_LOW"
  | "COUNT_TOO_HIGH"
  | "COUNT_INVALID"
  | "INSUFFICIENT_BALANCE"
  | "LIMIT_LESS_THAN_DRAWS";

export interface LuckyDrawCreationInput {
  usdValue: string;
  count: number;
  userBalanceUsd: string;
  drawType: LuckyDrawType;
  limitEntries: boolean;
  maxParticipants?: number | undefined;
}

export interface LuckyDrawValidationError {
  field: "amount" | "count" | "balance" | "limit";
  message: string;
  code: ValidationErrorCode;
}

export interface LuckyDrawValidationResult {
  isValid: boolean;
  errors: LuckyDrawValidationError[];
}

type Rule = (input: LuckyDrawCreationInput) => LuckyDrawValidationError | undefined;

/** Every share needs one whole dollar of the pool. */
export const calculateMaxCount = (usdValue: Decimal) =>
  isPositive(usdValue) ? Number(floor(usdValue, 0)) : 0;

const amountRule: Rule = ({ usdValue }) => {
  const error = (code: ValidationErrorCode, message: string) =>
    ({ field: "amount", code, message }) as const;
  if (!isPositive(usdValue)) return error("AMOUNT_INVALID", "Please enter a valid amount");
  if (lt(usdValue, MIN_USD_AMOUNT)) {
    return error("AMOUNT_TOO_LOW", `Amount must be at least $${MIN_USD_AMOUNT}`);
  }
  if (gt(usdValue, MAX_USD_AMOUNT)) {
    return error("AMOUNT_TOO_HIGH", `Amount cannot exceed $${MAX_USD_AMOUNT}`);
  }
  return undefined;
};

const countRule: Rule = ({ usdValue, count }) => {
  if (!Number.isInteger(count) || count < MIN_COUNT) {
    const message = "Please select a valid number of lucky draws";
    return { field: "count", code: "COUNT_INVALID", message };
  }
  const maxCount = calculateMaxCount(usdValue);
  if (count <= maxCount) return undefined;
  const message = `Maximum ${maxCount} lucky draws allowed for $${usdValue}`;
  return { field: "count", code: "COUNT_TOO_HIGH", message };
};

const balanceRule: Rule = ({ usdValue, userBalanceUsd }) => {
  if (!gt(usdValue, userBalanceUsd)) return undefined;
  const message = `Insufficient balance. You have $${userBalanceUsd} available`;
  return { field: "balance", code: "INSUFFICIENT_BALANCE", message };
};

const limitRule: Rule = ({ drawType, limitEntries, maxParticipants = 0, count }) => {
  const isLimited = drawType === "SCHEDULED" && limitEntries && maxParticipants > 0;
  if (!isLimited || maxParticipants >= count) return undefined;
  const message = `Limit entries must be greater than or equal to ${count} (number of draws)`;
  return { field: "limit", code: "LIMIT_LESS_THAN_DRAWS", message };
};

/** A wrong amount is the only error reported, because the other rules build on it. */
export function validateLuckyDrawCreation(
  input: LuckyDrawCreationInput,
): LuckyDrawValidationResult {
  const amountError = amountRule(input);
  const errors = amountError
    ? [amountError]
    : [countRule, balanceRule, limitRule].flatMap((rule) => rule(input) ?? []);
  return { isValid: errors.length === 0, errors };
}

export const getAllErrorMessages = ({ isValid, errors }: LuckyDrawValidationResult) =>
  isValid ? [] : errors.map(({ message }) => message);

export const getFirstErrorMessage = (result: LuckyDrawValidationResult) =>
  getAllErrorMessages(result)[0] ?? null;
