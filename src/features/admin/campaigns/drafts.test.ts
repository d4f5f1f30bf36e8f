import { listsOf } from "./drafts";

test("only vaults that can be paid are kept", () => {
  const vault = { chain: "BASE_SEPOLIA", address: `0x${"1".repeat(40)}` };
  const vaultAccounts = [
    vault,
    { ...vault, address: "0x1" },
    { chain: "TON", address: "EQ-vault" },
  ];
  const campaign = { prizeTiers: null, entrySourceDefinitions: null, vaultAccounts };
  expect(listsOf(campaign).vaultAccounts).toEqual([vault]);
});
