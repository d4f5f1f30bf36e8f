/*
 * viem and @solana/web3.js are larger than the rest of the app, so they load on first use. Get them
 * only from here; `import type` costs nothing and is allowed anywhere.
 *
 *     const { isAddress } = await loadEvm();
 *
 * A second `import()` of either library would undo this, because Metro moves whatever two lazy
 * chunks share into the startup bundle.
 */

export const loadEvm = () => import("./evm/library");
export const loadSolana = () => import("./solana/library");
