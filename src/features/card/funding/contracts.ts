export const CoordinatorAbi = [
  {
    type: "function",
    name: "withdrawAsset",
    stateMutability: "nonpayable",
    inputs: [
      { name: "collateralProxy", type: "address" },
      { name: "asset", type: "address" },
      { name: "amount", type: "uint256" },
      { name: "recipient", type: "address" },
      { name: "expiresAt", type: "uint256" },
      { name: "executorPublisherSalt", type: "bytes32" },
      { name: "executorPublisherSig", type: "bytes" },
      { name: "adminSalts", type: "bytes32[]" },
      { name: "adminSignatures", type: "bytes[]" },
      { name: "directTransfer", type: "bool" },
    ],
    outputs: [],
  },
] as const;

export const CollateralAbi = [
  {
    type: "function",
    name: "adminNonce",
    stateMutability: "view",
    inputs: [],
    outputs: [{ type: "uint256" }],
  },
] as const;

export const COLLATERAL_DOMAIN = { name: "Collateral", version: "2" } as const;

export const WITHDRAW_TYPES = {
  Withdraw: [
    { name: "user", type: "address" },
    { name: "asset", type: "address" },
    { name: "amount", type: "uint256" },
    { name: "recipient", type: "address" },
    { name: "nonce", type: "uint256" },
  ],
} as const;
