/*
 * viem and @solana/web3.js are large, so they load on first use. Get them only from here;
 * `import type` costs nothing and is allowed anywhere.
 *
 *     const { isAddress } = await loadEvm();
 */

export const loadEvm = () => import("./evm/library");
export const loadSolana = () => import("./solana/library");
