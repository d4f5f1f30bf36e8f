import { i18n } from "@/i18n/i18n";
import { parsePersonalDetails, validateWithdraw } from "./validation";

const base = "0x833589fcd6edb6e08f4c7c32d4f71b54bda02913";
const solana = "EPjFWdd5AufqSSqeM2qN1xzybapC8G4wEGGkZwyTDt1v";
const long = "n".repeat(51);
const ann = { firstName: "Ann", lastName: "Lee", username: "ann_lee" };

test.each([
  [{ firstName: long }, "First name cannot exceed 50 characters"],
  [{ lastName: long }, "Last name cannot exceed 50 characters"],
  [{ username: "an!" }, "Username must be at least 4 characters"],
  [{ username: "annabel_leeee" }, "Username cannot exceed 12 characters"],
  [{ username: "ann lee" }, "Username can only contain letters, numbers and underscores"],
  [{ username: "ann-lee", firstName: long }, "First name cannot exceed 50 characters"],
])("details with %j", (change, message) => {
  expect(() => parsePersonalDetails({ ...ann, ...change })).toThrow(new Error(message));
});

test("details are trimmed", () => {
  const name = "n".repeat(50);
  expect(
    parsePersonalDetails({ firstName: ` ${name} `, lastName: "", username: " anna " }),
  ).toEqual({ firstName: name, lastName: "", username: "anna" });
});

test.each([
  [{ amount: "25", walletAddress: base }, undefined],
  [{ amount: "25.01" }, "Insufficient USDC balance"],
  [{ amount: "1", balance: "--" }, "Insufficient USDC balance"],
  [{ amount: "" }, "Please enter an amount"],
  [{ amount: "1e1" }, "Please enter a valid amount"],
  [{ amount: "-1" }, "Please enter a valid amount"],
  [{ amount: "0", walletAddress: "" }, "Please enter a valid amount"],
  [{ walletAddress: "" }, "Please enter a wallet address"],
  [{ walletAddress: solana }, "Please enter a valid Base wallet address"],
  [{ walletAddress: solana, networkType: "SOLANA" }, undefined],
  [{ networkType: "SOLANA" }, "Please enter a valid Solana wallet address"],
] as const)("a withdrawal with %j", (change, message) => {
  const withdrawal = { amount: "10", walletAddress: base, balance: "25", tokenSymbol: "USDC" };
  const validate = () => validateWithdraw({ ...withdrawal, ...change });
  if (message) expect(validate).toThrow(new Error(message));
  else validate();
});

test("messages use the current language", async () => {
  await i18n.changeLanguage("zh-Hant");
  expect(() => parsePersonalDetails({ ...ann, username: "a" })).toThrow(/個/);
  await i18n.changeLanguage("en");
});
